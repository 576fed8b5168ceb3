using System.Diagnostics;
using Client;

namespace Tarsel.Networking;

/// <summary>Measures every few seconds how fast a web page loads. Not in use: the game only checks the ping.</summary>
public sealed class InternetSpeedManager : MonoBehaviourSingletonPersistentOnAwake<InternetSpeedManager>
{
    /// <summary>Seconds between two measurements.</summary>
    const float pingTime = 5;

    /// <summary>Milliseconds in which the page must load.</summary>
    const int TimeOut = 4000;

    const int kMaxRefusals = 2, kKilobyte = 1024;

    /// <summary>Address of the page that is loaded to measure the speed.</summary>
    [Field] string mAddress = "";

    float currentTime;
    bool checkingSpeed;

    /// <summary>Number of times that a slow connection will be refused before it is accepted.</summary>
    int checkCounter = kMaxRefusals;

    /// <summary>Speed above which a connection is fast enough, and measured speed, in kilobytes a second.</summary>
    int refrenceSpeed = 100, currentSpeed = 200;

    protected override void OnFrame()
    {
        if (checkingSpeed) return;
        currentTime += Clock.Delta;
        if (currentTime < pingTime) return;
        checkingSpeed = true;
        Measure().Forget();
    }

    /// <summary>Whether the player may go on: true if the connection is fast enough, or has been refused twice in a row.</summary>
    public bool CheckInternetSpeed()
    {
        bool mayGoOn = currentSpeed > refrenceSpeed || checkCounter < 1;
        checkCounter = mayGoOn ? kMaxRefusals : checkCounter - 1;
        return mayGoOn;
    }

    /// <summary>Starts the wait for the next measurement.</summary>
    public void ResetCounter()
    {
        currentTime = 0;
        checkingSpeed = false;
    }

    async Task Measure()
    {
        refrenceSpeed = GameSettingsManager.ConfigDetails.MinimumInternetSpeed;
        currentSpeed = await KilobytesASecond(mAddress);
        DebugLogger.Log($"[INTERNET] Speed: {currentSpeed}Kb");
        ResetCounter();
    }

    /// <summary>Returns the speed at which a page loads, or 0 if it can't be loaded in time.</summary>
    static async Task<int> KilobytesASecond(string address)
    {
        using var source = new CancellationTokenSource(TimeOut);
        try
        {
            using var response = await Web.Http.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, source.Token);
            long begin = Stopwatch.GetTimestamp();
            var page = await response.Content.ReadAsByteArrayAsync(source.Token);
            double kilobytes = page.Length / (double)kKilobyte;
            return (int)(kilobytes / Stopwatch.GetElapsedTime(begin).TotalSeconds);
        }
        catch (Exception error) when (error is HttpRequestException or IOException
            or OperationCanceledException or InvalidOperationException or UriFormatException)
        {
            return 0;
        }
    }
}
