using System.Diagnostics;
using Client;
using Engine;
using Protocol;
using Server;

namespace Quorrels;

/// <summary>
/// Lets time pass only while a command runs, in frames of equal length, both for the game and for its own server. Everything that was sent arrives
/// before the next frame, so that a game can be repeated exactly, however busy the computer is.
/// </summary>
sealed class SteppedTime(Task<LocalServer> server)
{
    const float kFrameTime = 1 / 30f;
    static readonly TimeSpan sTimeout = TimeSpan.FromMinutes(1);

    /// <summary>Longest pause between two checks while waiting for the server. A response that arrives ends the pause.</summary>
    static readonly TimeSpan sCheckInterval = TimeSpan.FromMilliseconds(1);

    /// <summary>True after waiting in vain for a response. Time then passes without waiting, until no response is due.</summary>
    bool mHasGivenUp;

    internal bool IsHeld => App.Pace is not null;

    internal void Begin()
    {
        PendingCalls.RunsSequentially = true;
        App.Pace = NextFrame;
    }

    /// <summary>Lets time pass normally from now on, for example to simulate a slow connection.</summary>
    internal void Release()
    {
        if (!IsHeld) return;
        App.Pace = null;
        PendingCalls.RunsSequentially = false;
        server.Result.Clock.Release();
    }

    /// <summary>If time is held, checks now whether the server can be reached. By itself, the game would only do so after some seconds of real time.</summary>
    internal void FindServer()
    {
        if (!IsHeld) return;
        var waiting = Stopwatch.StartNew();
        var found = ServerContact.Check();
        while (!found.IsCompleted && waiting.Elapsed < sTimeout) App.RunWaiting(sCheckInterval);
    }

    float NextFrame()
    {
        while (!server.IsCompleted) App.RunWaiting(sCheckInterval);
        if (!server.IsCompletedSuccessfully) return kFrameTime;
        var waiting = Stopwatch.StartNew();
        while (IsAnswerDue && !mHasGivenUp)
        {
            App.RunWaiting(sCheckInterval);
            mHasGivenUp = waiting.Elapsed > sTimeout;
        }
        if (!IsAnswerDue) mHasGivenUp = false;
        server.Result.Pass(TimeSpan.FromSeconds(kFrameTime), sTimeout);
        return kFrameTime;
    }

    static bool IsAnswerDue => PendingCalls.Count > 0 || RealtimeClient.IsAnyConnecting;
}
