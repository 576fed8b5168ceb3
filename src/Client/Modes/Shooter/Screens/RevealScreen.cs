using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The curtain before a match. Its timeline shuts it, waits at a mark until everybody is ready, and opens it.</summary>
public abstract class RevealScreen : PopUp, IRevealScreen
{
    const float kCloses = 3, kEnd = 0.1f, kNarrow = 1.5f, kNarrowScale = 0.9f, kDealt = 0.06f;

    [Field] Animator mTimeline = null!;
    [Field] Node mRRScreenContainer = null!;
    /// <summary>What moves while it waits.</summary>
    [Field] List<Node> Loop_Flare_Animaation = [];
    [Field] Node mSpectatingBg = null!;
    [Field] Label txtYouAreSpectating = null!;
    [Field] protected Label txtTeamBattle = null!;
    [Field] protected Label txtObjective = null!;
    [Field] Label txtStart = null!;

    bool mReleased;

    protected static GameManager Game => GameManager.GetInstance();
    protected static State? Room => Game.GameData.State;

    public override void OnPush(Data data)
    {
        if (Engine.Screen.Aspect < kNarrow) mRRScreenContainer.Scale *= kNarrowScale;
        PushFinished();
        txtStart.Text = QZ_UI_Screen_Strings.START;
        txtYouAreSpectating.Text = QZ_UI_Screen_Strings.YOU_CAN_SPECTATE_THE_GAME;
        mSpectatingBg.Active = Room.MyPlayer().IsSpectator();
        ShowFlares(false);
        Fill();
        Run(CloseAtTheEnd());
    }

    public override void OnPop() => PopFinished();

    public bool IsTimelinePaused() => mTimeline.Paused;

    /// <summary>Called by the timeline's mark.</summary>
    public void PauseTimeLine()
    {
        if (mReleased) return;
        mTimeline.Paused = true;
        ShowFlares(true);
    }

    public void ResumeTimeLine()
    {
        (mReleased, mTimeline.Paused) = (true, false);
        ShowFlares(false);
        Schedule(ClosedMySelf, kCloses);
    }

    public void ClosedMySelf()
    {
        Unschedule(ClosedMySelf);
        MyPumbleWarsManager.Instance?.EnableJoysitcks(true);
        UIManager.Instance.CloseScreenById(id.name);
    }

    /// <summary>However it goes away, I am on the map now.</summary>
    protected override void OnDestroyed()
    {
        if (mReleased) GameAnalyticsEventTracker.Instance.LogFTUEMatchFlow("spawn");
    }

    protected abstract void Fill();

    /// <summary>Lets a card pop up when its turn has come.</summary>
    protected static void Deal(Node card, int order)
    {
        var scale = card.Scale;
        card.Scale = Vector2.Zero;
        card.ScaleTo(scale.X, scale.Y, 0.3f).With(Ease.OutBack).After(0.35f + kDealt * order);
    }

    /// <summary>Called by the timeline's marks.</summary>
    public void Sound(string name) => QZ_SoundManager.Instance.PlayAudioClip(name);

    IEnumerator CloseAtTheEnd()
    {
        yield return Wait.Until(() => mReleased && mTimeline.Time >= mTimeline.Duration - kEnd);
        ClosedMySelf();
    }

    void ShowFlares(bool shown)
    {
        foreach (var flare in Loop_Flare_Animaation) flare.Active = shown;
    }
}
