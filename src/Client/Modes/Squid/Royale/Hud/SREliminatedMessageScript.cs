using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The plaster that tells me that I am out and watch.</summary>
public sealed class SREliminatedMessageScript : Component
{
    const float kSlapped = 0.2f, kFrom = 1.3f, kEarlier = 1;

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
        if (Game.GameData.GetMyPlayer() is { IsEliminatedFromLastGame: true }) InitConsoleMessage(kEarlier, -1);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFrame()
    {
        if (Game.GameData.Game is { GameStatus: GameStatus.GAME_END }) imgObjectiveBg.Active = false;
    }

    /// <param name="hideDelay">Below 0 it stays.</param>
    public void InitConsoleMessage(float showDelay, float hideDelay)
    {
        Stop(mBanner);
        mBanner = Run(Show(showDelay, hideDelay));
    }

    IEnumerator Show(float showDelay, float hideDelay)
    {
        yield return Wait.Seconds(showDelay);
        imgObjectiveBg.Active = true;
        imgObjectiveBg.Scale = new(kFrom);
        yield return imgObjectiveBg.ScaleTo(1, 1, kSlapped);
        if (hideDelay < 0) yield break;
        yield return Wait.Seconds(hideDelay);
        imgObjectiveBg.Active = false;
    }
}
