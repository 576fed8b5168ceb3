using System.Collections;
using System.Text;

namespace Tarsel;

/// <summary>Methods of <see cref="Util"/> for simple web requests. Each is a routine that calls back exactly once, also after a failure.</summary>
public static class WebRoutines
{
    const float kPingStep = 0.1f;

    extension(Util)
    {
        /// <summary>Sends a GET request. While the game is offline, the callback gets null at once.</summary>
        public static IEnumerator ExecuteGetCommand(string url, Action<WebAnswer?> callback)
        {
            DebugLogger.Log($"[HTTP GET] Request {Util.GetRequestNumber()} {url}");
            if (Util.IsInternetReachable) yield return Execute(() => new(HttpMethod.Get, url), callback);
            else callback(null);
        }

        public static IEnumerator ExecutePostCommand(string url, string data, Action<WebAnswer> callback) => Post(url, data, login: null, callback);

        public static IEnumerator ExecutePostCommandWithBasicAuth(string url, string username, string password, string data, Action<WebAnswer> callback) =>
            Post(url, data, Convert.ToBase64String(Encoding.ASCII.GetBytes($"{username}:{password}")), callback);

        /// <summary>Pings an address. The callback gets the seconds until the answer, or at least <paramref name="timeOut"/> if none came in time.</summary>
        public static IEnumerator ExecutePingCommand(string address, float timeOut, Action<float> callback)
        {
            var ping = Web.Ping(address);
            int steps = 0;
            while (!IsAnswered() && steps * kPingStep < timeOut)
            {
                yield return Wait.Seconds(kPingStep);
                steps++;
            }
            callback(steps * kPingStep);

            bool IsAnswered() => ping is { IsCompletedSuccessfully: true, Result: not null };
        }
    }

    /// <summary>Whether an invalid address or a bad connection can have caused the exception.</summary>
    internal static bool IsFailure(Exception error) =>
        error is HttpRequestException or OperationCanceledException or InvalidOperationException or UriFormatException or NotSupportedException;

    // The body may contain secrets, so it is not logged.
    static IEnumerator Post(string url, string data, string? login, Action<WebAnswer> callback)
    {
        DebugLogger.Log($"[HTTP POST] Request {Util.GetRequestNumber()} {url}");
        return Execute(() => new(HttpMethod.Post, url)
        {
            Content = new StringContent(data, Encoding.UTF8, "application/json"),
            Headers = { Authorization = login == null ? null : new("Basic", login) },
        }, callback);
    }

    static IEnumerator Execute(Func<HttpRequestMessage> request, Action<WebAnswer> callback)
    {
        var sending = Send(request);
        yield return sending;
        callback(sending.Result);
    }

    static async Task<WebAnswer> Send(Func<HttpRequestMessage> make)
    {
        try
        {
            // The request is only created here, since an invalid address throws an exception, too.
            using var request = make();
            using var answer = await Web.Http.SendAsync(request);
            string text = await answer.Content.ReadAsStringAsync();
            string? error = answer.IsSuccessStatusCode ? null : answer.StatusCode.ToString();
            return new((int)answer.StatusCode, text, error);
        }
        catch (Exception error) when (WebRoutines.IsFailure(error))
        {
            return new(Status: 0, Text: "", error.Message);
        }
    }
}
