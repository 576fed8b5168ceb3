using Protocol.Rooms;

namespace Client;

/// <summary>Base class for the bar at the top of a match, which shows an icon for each hunter and each of the other players.</summary>
public abstract class HeadBar : Component
{
    /// <summary>Width that an icon of full size adds to the bar, in canvas units.</summary>
    const float kIconWidth = 80;
    const float kIconSize = 84, kPadding = 20, kMaxIconsWidth = 720;

    [Field] protected Template pfab_PlayerIcon = null!;
    [Field] protected Node m_Content = null!;
    [Field] protected Rect rectHUDBg = null!;

    protected static GameManager Game => GameManager.GetInstance();
    protected static Game? Room => Game.GameData.Game;
    protected abstract GameMode Mode { get; }

    /// <summary>All players but the spectators, including those who have left.</summary>
    protected static List<Player> Everybody => Room is null ? [] : Game.GameData.GetAllPlayersInclGameEnd().FindAll(player => !player.IsSpectator);

    bool mIsDrawn;

    protected override void OnFirstFrame() => Node.Active = Game.Mode == Mode;

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    /// <summary>Draws the bar once the scene is ready.</summary>
    protected override void OnFrame()
    {
        if (mIsDrawn || GameSceneManager.Instance is not { startCallDone: true } || Room is null) return;
        mIsDrawn = true;
        DrawPlayerHUD();
        UpdatePlayerTaskOnHUD();
    }

    public abstract void DrawPlayerHUD();
    public abstract void UpdatePlayerHUD();
    public abstract void UpdatePlayerTaskOnHUD();

    protected virtual void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (!mIsDrawn) return;
        // Before the match begins another player may take over the role of a hunter who has left, so the bar is drawn anew.
        if (gameEvent is FullStateRefreshEvent && Room is { GameStatus: GameStatus.MATCH_INIT }) mIsDrawn = false;
        if (gameEvent is TaskbarUpdatedEvent or TaskCompletedEvent or FullStateRefreshEvent) UpdatePlayerTaskOnHUD();
        if (gameEvent is PlayerKilledEvent or PlayerLeftEvent or CapturedEvent or ReleasedEvent or FullStateRefreshEvent or GameStatusUpdatedEvent)
            UpdatePlayerHUD();
    }

    /// <summary>Fits the panel to the number of icons. Many icons are drawn smaller, so that the bar doesn't reach the task list or the settings.</summary>
    protected void FitPanel(int icons)
    {
        float scale = MathF.Min(1, kMaxIconsWidth / (MathF.Max(1, icons) * kIconWidth));
        rectHUDBg.SizeDelta = rectHUDBg.SizeDelta with { X = icons * kIconWidth * scale + kPadding };
        foreach (var icon in m_Content.Children)
        {
            icon.Rect!.Size = new(kIconSize * scale);
            // Mirrored parts have a negative scale, and stay mirrored.
            foreach (var part in icon.Children) part.Scale = new(MathF.Sign(part.Scale.X) * scale, MathF.Sign(part.Scale.Y) * scale);
        }
    }
}
