package chat.sorvel.cookies

import android.webkit.CookieManager
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What pages in web views know the user by. */
class WebCookiesModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("WebCookies")

    Function("set") { address: String, cookie: String -> CookieManager.getInstance().setCookie(address, cookie) }
  }
}
