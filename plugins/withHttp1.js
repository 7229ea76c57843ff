const { withMainApplication } = require('expo/config-plugins');

const onCreate = '    super.onCreate()\n';

const speakHttp1 = `    com.facebook.react.modules.network.OkHttpClientProvider.setOkHttpClientFactory(
      com.facebook.react.modules.network.OkHttpClientFactory {
        com.facebook.react.modules.network.OkHttpClientProvider.createClientBuilder()
          .protocols(listOf(okhttp3.Protocol.HTTP_1_1))
          .build()
      }
    )
`;

/**
 * With HTTP/2 all requests to a workspace share one connection, and giving up a request leaves it open. Once a network has
 * failed without a word it would swallow every request, for up to a quarter of an hour. With HTTP/1.1 the connection goes
 * with its request.
 */
module.exports = function withHttp1(config) {
	return withMainApplication(config, application => {
		const { contents } = application.modResults;
		if (contents.includes(speakHttp1)) return application;
		if (!contents.includes(onCreate)) throw new Error('The application is created in another way.');
		application.modResults.contents = contents.replace(onCreate, onCreate + speakHttp1);
		return application;
	});
};
