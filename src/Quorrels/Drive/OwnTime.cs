using System.Diagnostics;
using Client;
using Engine;
using Protocol;
using Server;

namespace Quorrels;

/// <summary>
/// Lets time pass only while a command waits, for the game and its own server alike, in frames of one length.
/// Between two frames everything that was sent has arrived, so a game repeats itself however busy the machine is.
/// </summary>
sealed class OwnTime(Task<LocalServer> server)
{
    const float kFrame = 1 / 30f;
    static readonly TimeSpan sPatience = TimeSpan.FromMinutes(1);

    /// <summary>An answer ends it; a server that has started, or a room that is reached, may be noticed a little late.</summary>
    static readonly TimeSpan sMoment = TimeSpan.FromMilliseconds(1);

    bool mHasGivenUp;

    internal bool IsHeld => App.Pace is not null;

    internal void Begin()
    {
        CallsUnderWay.OneByOne = true;
        App.Pace = NextFrame;
    }

    /// <summary>From now on time is real, as for a slow line.</summary>
    internal void Release()
    {
        if (!IsHeld) return;
        App.Pace = null;
        CallsUnderWay.OneByOne = false;
        server.Result.Clock.Release();
    }

    /// <summary>Before the next frame: by itself the game would look for its server after seconds that are real.</summary>
    internal void FindServer()
    {
        if (!IsHeld) return;
        var waiting = Stopwatch.StartNew();
        var found = ServerContact.Check();
        while (!found.IsCompleted && waiting.Elapsed < sPatience) App.RunWaiting(sMoment);
    }

    float NextFrame()
    {
        while (!server.IsCompleted) App.RunWaiting(sMoment);
        if (!server.IsCompletedSuccessfully) return kFrame;
        var waiting = Stopwatch.StartNew();
        while (IsAnswerDue && !mHasGivenUp)
        {
            App.RunWaiting(sMoment);
            mHasGivenUp = waiting.Elapsed > sPatience;
        }
        if (!IsAnswerDue) mHasGivenUp = false;
        server.Result.Pass(TimeSpan.FromSeconds(kFrame), sPatience);
        return kFrame;
    }

    static bool IsAnswerDue => CallsUnderWay.Count > 0 || RealtimeClient.IsAnyConnecting;
}
