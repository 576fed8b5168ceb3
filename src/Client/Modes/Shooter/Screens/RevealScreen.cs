using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel;
using Tarsel.Analytics;

namespace Client;

/// <summary>Base class for the screens before a match. A timeline closes the curtain, pauses until the match is ready, and opens it again.</summary>
public abstract class RevealScreen : PopUp, IRevealScreen
{
    const float kCloseDelay = 3, kTabletScale = 0.9f, kFirstCardDelay = 0.35f, kCardInterval = 0.06f, kCardDropHeight = 60, kBurstTime = 0.98f;

    [Field] protected Animator mTimeline = null!;
    [Field] Node mRRScreenContainer = null!;
    /// <summary>Animations that are shown only while the timeline is paused.</summary>
    [Field] List<Node> Loop_Flare_Animaation = [];
    [Field] Node mSpectatingBg = null!;
    [Field] Label txtYouAreSpectating = null!;
    [Field] protected Label txtTeamBattle = null!;
    [Field] protected Label txtObjective = null!;
    [Field] Label txtStart = null!;

    bool mIsMatchReady;

    protected static GameManager Game => GameManager.GetInstance();
    protected static State? Room => Game.GameData.State;

    public override void OnPush(Data data)
    {
        if (Tarsel.Util.IsiPadDevice()) mRRScreenContainer.Scale *= kTabletScale;
        PushFinished();
        txtStart.Text = QZ_UI_Screen_Strings.START;
        txtYouAreSpectating.Text = QZ_UI_Screen_Strings.YOU_CAN_SPECTATE_THE_GAME;
        mSpectatingBg.Active = Room.MyPlayer().IsSpectator();
        ShowFlares(false);
        Fill();
    }

    public override void OnPop() => PopFinished();

    public bool IsTimelinePaused() => mTimeline.Paused;

    /// <summary>
    /// Called by an event of the timeline. Pauses the timeline until <see cref="ResumeTimeLine"/> is called, unless that has already happened.
    /// </summary>
    public void PauseTimeLine()
    {
        if (mIsMatchReady) return;
        mTimeline.Paused = true;
        ShowFlares(true);
        CollectGarbage();
    }

    /// <summary>Continues the timeline, and closes the screen some seconds later.</summary>
    public void ResumeTimeLine()
    {
        // If the match was ready before the timeline could pause, PauseTimeLine won't free the memory.
        if (!mTimeline.Paused) CollectGarbage();
        mIsMatchReady = true;
        mTimeline.Paused = false;
        ShowFlares(false);
        Schedule(ClosedMySelf, kCloseDelay);
    }

    /// <summary>Frees memory now, while the match is loaded and nobody is moving. Otherwise this would happen during the fight.</summary>
    static void CollectGarbage() => App.Tidy();

    /// <summary>Closes the screen and enables the joysticks.</summary>
    public void ClosedMySelf()
    {
        Unschedule(ClosedMySelf);
        MyPumbleWarsManager.Instance?.EnableJoysitcks(true);
        UIManager.Instance.CloseScreenById(id.name);
    }

    /// <summary>
    /// Lets the images of this screen be released early. If the match has begun, also reports to analytics that the player has spawned, and makes garbage
    /// collections during the match faster.
    /// </summary>
    protected override void OnDestroyed()
    {
        Renderer.Leave();
        if (!mIsMatchReady) return;
        GameAnalyticsEventTracker.Instance.LogFTUEMatchFlow("spawn");
        App.Settle();
    }

    protected abstract void Fill();

    /// <summary>Name of the event that is played, as on its card.</summary>
    /// <param name="unnamed">Name for a room without an event.</param>
    protected static string NameOfMatch(string unnamed)
    {
        var entry = GameEventManager.GetInstance()?.GetEventDetails(Room.GeneralSettings()?.eventId)?.eventEntry;
        return entry is null ? unnamed : ScriptLocalization.Get(entry.Title).ToUpperInvariant();
    }

    /// <summary>Lets a card drop into its place when its turn has come. It bounces again when the timeline shows the burst behind the cards.</summary>
    protected static void Deal(Node card, int order)
    {
        var face = card.Children[0].Rect!;
        var fade = card.Get<FadeGroup>()!;
        float delay = kFirstCardDelay + kCardInterval * order;
        face.Position = new(0, kCardDropHeight);
        fade.Alpha = 0;
        face.SlideTo(x: null, y: 0, 0.3f).With(Ease.OutBack).After(delay);
        fade.FadeTo(1, 0.1f).After(delay);
        card.Children[0].Punch(new(0, 0.03f), time: 0.3f, swings: 3).After(kBurstTime);
    }

    /// <summary>Lets a copy of a text grow and fade out.</summary>
    protected static void Echo(Label copy)
    {
        copy.Node.ScaleTo(2.2f, 2.2f, 0.5f).After(kBurstTime);
        copy.FadeTo(0, 0.5f).After(kBurstTime);
    }

    /// <summary>Plays a sound. Called by events of the timeline.</summary>
    public void Sound(string name) => QZ_SoundManager.Instance.PlayAudioClip(name);

    void ShowFlares(bool shown)
    {
        foreach (var flare in Loop_Flare_Animaation) flare.Active = shown;
    }
}
