using Protocol.Rooms;

namespace Client;

/// <summary>Shows during a round on the island how many players of each squad have got through, and how many have to.</summary>
public sealed class TeamProgressHUD : Component
{
    const float kUpdateInterval = 0.55f, kSlideTime = 0.5f, kHiddenX = -420;

    /// <summary>Height of the bar above the middle of the screen during a duel of the marbles round, where it is right below the duel's panels.</summary>
    const float kHeightInMarbles = 294;

    static readonly Color sPumbleNornal = Color.Parse("#13342F")!.Value, sPumbleDone = Color.Parse("#62D464")!.Value;
    static readonly Color sGuardNornal = Color.Parse("#4A0A23")!.Value, sGuardDone = Color.Parse("#E74081")!.Value;

    [Field] Node m_Container = null!;
    [Field] Label txtPumbleCount = null!, txtGuardCount = null!;
    [Field] List<Image> listPumblesTask = [], listGuardsTask = [];

    /// <summary>Position of the visible bar in most rounds.</summary>
    Vector2 mUsualPosition;
    float fTime, mTargetY;
    bool bShowInScreen;

    static Game? Room => GameManager.GetInstance().GameData.Game;
    static int Needed => IslandQueries.SquadWinsNeededCount(Room!.CurrentSquidGame);

    /// <summary>
    /// True during rounds that a squad wins once enough of its players have got through. In the others, the whole squad or the first player decides.
    /// </summary>
    static bool IsCounted => Room is { GameStatus: GameStatus.IN_PROGRESS or GameStatus.IN_PROGRESS_CUTSCENE }
        && SquidQueries.Now is { IsCounted: true };

    protected override void OnCreated()
    {
        mUsualPosition = m_Container.Rect!.Position;
        mTargetY = mUsualPosition.Y;
        m_Container.Rect.Position = m_Container.Rect.Position with { X = kHiddenX };
    }

    protected override void OnFrame()
    {
        fTime -= Clock.Delta;
        if (fTime > 0) return;
        fTime = kUpdateInterval;
        UpdateBar();
    }

    void UpdateBar()
    {
        if (IsCounted)
        {
            UpdateteamProgress();
            UpdateteamProgressInBox();
        }
        // A duel of the marbles round has a clock and other panels of its own at the top, so the progress is shown below them.
        bool hasPanelsOnTop = SquidRound.Current is { HasOwnClock: true };
        // Positions are measured from the top of the screen, upwards.
        float middleOfScreen = -Screen.Size.Y / 2;
        float y = hasPanelsOnTop ? middleOfScreen + kHeightInMarbles : mUsualPosition.Y;
        if (IsCounted == bShowInScreen && y == mTargetY) return;
        bShowInScreen = IsCounted;
        mTargetY = y;
        m_Container.Rect!.SlideTo(bShowInScreen ? mUsualPosition.X : kHiddenX, y, kSlideTime);
    }

    void UpdateteamProgress()
    {
        txtPumbleCount.Text = $"{Math.Min(CountOf(PlayerRole.PUMBLE), Needed)}/{Needed}";
        txtGuardCount.Text = $"{Math.Min(CountOf(PlayerRole.DEVIL), Needed)}/{Needed}";
    }

    void UpdateteamProgressInBox()
    {
        Show(CountOf(PlayerRole.PUMBLE), listPumblesTask, sPumbleNornal, sPumbleDone);
        Show(CountOf(PlayerRole.DEVIL), listGuardsTask, sGuardNornal, sGuardDone);
    }

    static int CountOf(PlayerRole squad) => IslandQueries.GetSquadPlayerListFor(squad).Count(SquidRound.IsThrough);

    static void Show(int through, List<Image> boxes, Color normal, Color done)
    {
        foreach (var (index, box) in boxes.Index())
        {
            box.Node.Active = index < Needed;
            box.Color = index < through ? done : normal;
        }
    }
}
