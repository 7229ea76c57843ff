package chat.sorvel.input

import android.content.Context
import android.view.FocusFinder
import android.view.KeyEvent
import android.view.View
import android.view.ViewGroup
import com.facebook.react.uimanager.util.ReactFindViewUtil
import com.facebook.react.views.view.ReactViewGroup

/**
 * Leads the keyboard's focus through the one list in it, which stands upside down. Android looks for the next row where it
 * lay before it was turned: the arrow keys would go the wrong way, and Tab through all rows that there are.
 */
class InvertedFocusView(context: Context) : ReactViewGroup(context) {
  /** The native id of what follows the list. */
  var exitFocusId = ""

  override fun dispatchKeyEvent(event: KeyEvent): Boolean {
    val isPress = event.action == KeyEvent.ACTION_DOWN
    return when (event.keyCode) {
      // From the uppermost row Android would go down.
      KeyEvent.KEYCODE_DPAD_UP -> moveByRow(event, KeyEvent.KEYCODE_DPAD_DOWN, View.FOCUS_DOWN) || isPress
      KeyEvent.KEYCODE_DPAD_DOWN -> moveByRow(event, KeyEvent.KEYCODE_DPAD_UP, View.FOCUS_UP) || (isPress && leave())
      KeyEvent.KEYCODE_TAB -> (isPress && event.hasNoModifiers() && moveOn()) || super.dispatchKeyEvent(event)
      else -> super.dispatchKeyEvent(event)
    }
  }

  /** The list itself takes the keys once there is more of it than fits, and scrolls to rows that are yet to be drawn. */
  private fun moveByRow(event: KeyEvent, turnedKey: Int, turnedDirection: Int): Boolean {
    val turned = KeyEvent(event.downTime, event.eventTime, event.action, turnedKey, event.repeatCount, event.metaState)
    if (super.dispatchKeyEvent(turned)) return true
    if (event.action != KeyEvent.ACTION_DOWN) return false
    val next = FocusFinder.getInstance().findNextFocus(this, findFocus(), turnedDirection)
    return next?.requestFocus(turnedDirection) ?: false
  }

  /** To what else there is to press in the row, and from its last one out of the list. */
  private fun moveOn(): Boolean {
    val focused = findFocus() ?: return false
    val rows = (getChildAt(0) as? ViewGroup)?.getChildAt(0)
    val row = generateSequence(focused) { it.parent as? View }.firstOrNull { it.parent === rows } ?: return false
    val stops = row.getFocusables(View.FOCUS_FORWARD)
    return stops.getOrNull(stops.indexOf(focused) + 1)?.requestFocus(View.FOCUS_FORWARD) ?: leave()
  }

  /** A screen below this one may have a view of that name as well, so the nearest is taken. */
  private fun leave(): Boolean =
    generateSequence(parent as? View) { it.parent as? View }
      .mapNotNull { ReactFindViewUtil.findView(it, exitFocusId) }
      .firstOrNull()
      ?.requestFocus(View.FOCUS_DOWN) ?: false
}
