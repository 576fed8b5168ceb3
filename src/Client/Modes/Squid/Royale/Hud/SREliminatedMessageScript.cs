/*
 * Controls the banner for eliminated players, which other code reaches through Instance.
 * InitConsoleMessage starts a routine that waits, pops the banner in and hides it again if asked
 * to. OnFrame overrides this at the end of the match.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The banner that tells players that they are eliminated and can only watch.</summary>
public sealed class SREliminatedMessageScript : Component
{
    const float kPopTime = 0.2f, kStartScale = 1.3f, kDelayInLaterRounds = 1;

    [Field] Node imgObjectiveBg = null!;

    Routine? mBanner;

    public static SREliminatedMessageScript? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        Instance = this;
        imgObjectiveBg.Active = false;
    }

    protected override void OnFirstFrame()
    {
        // Somebody already eliminated in an earlier round sees the banner after one second, and it
        // stays.
        if (Game.GameData.GetMyPlayer() is { IsEliminatedFromLastGame: true }) InitConsoleMessage(kDelayInLaterRounds, hideDelay: -1);
    }

    protected override void OnDestroyed()
    {
        // A newer banner may have taken over Instance, which must then be kept.
        if (Instance == this) Instance = null;
    }

    protected override void OnFrame()
    {
        if (Game.GameData.Game is { GameStatus: GameStatus.GAME_END }) imgObjectiveBg.Active = false;
    }

    /// <param name="hideDelay">Seconds until the banner is hidden again; negative if it stays.</param>
    public void InitConsoleMessage(float showDelay, float hideDelay)
    {
        // Stops the previous routine, whose pending hide could otherwise remove the new banner.
        Stop(mBanner);
        mBanner = Run(Show(showDelay, hideDelay));
    }

    IEnumerator Show(float showDelay, float hideDelay)
    {
        yield return Wait.Seconds(showDelay);
        imgObjectiveBg.Active = true;
        imgObjectiveBg.Scale = new(kStartScale);
        yield return imgObjectiveBg.ScaleTo(1, 1, kPopTime);
        // Ends here with the banner still visible.
        if (hideDelay < 0) yield break;
        yield return Wait.Seconds(hideDelay);
        imgObjectiveBg.Active = false;
    }
}
