using Protocol.Rooms;

namespace Client;

/// <summary>The bar at the top of the match: the hunters, and a shelf with the heads of all others.</summary>
public abstract class HeadBar : Component
{
    const float kHead = 80, kShelf = 20, kRoomForHeads = 720;

    [Field] protected Template pfab_PlayerIcon = null!;
    [Field] protected Node m_Content = null!;
    [Field] protected Rect rectHUDBg = null!;

    protected static GameManager Game => GameManager.GetInstance();
    protected static Game? Room => Game.GameData.Game;
    protected abstract GameMode Mode { get; }

    /// <summary>Who has left stays to be seen.</summary>
    protected static List<Player> Everybody => Room is null ? [] : Game.GameData.GetAllPlayersInclGameEnd().FindAll(player => !player.IsSpectator);

    bool mIsDrawn;

    protected override void OnFirstFrame() => Node.Active = Game.Mode == Mode;

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    /// <summary>Once the roles are out.</summary>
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

    protected virtual void OnGameEvent(string name, CoreEvent? told)
    {
        if (!mIsDrawn) return;
        // before the round begins somebody may have to stand in for a hunter who has left
        if (told is FullStateRefreshEvent && Room is { GameStatus: GameStatus.MATCH_INIT }) mIsDrawn = false;
        if (told is TaskbarUpdatedEvent or TaskCompletedEvent or FullStateRefreshEvent) UpdatePlayerTaskOnHUD();
        if (told is PlayerKilledEvent or PlayerLeftEvent or CapturedEvent or ReleasedEvent or FullStateRefreshEvent or GameStatusUpdatedEvent)
            UpdatePlayerHUD();
    }

    /// <summary>Many heads are smaller, so that the bar stays clear of pad and settings.</summary>
    protected void FitShelf(int heads)
    {
        float size = MathF.Min(1, kRoomForHeads / (MathF.Max(1, heads) * kHead));
        rectHUDBg.SizeDelta = rectHUDBg.SizeDelta with { X = heads * kHead * size + kShelf };
        foreach (var head in m_Content.Children)
        {
            head.Rect!.Size = new(84 * size);
            foreach (var part in head.Children) part.Scale = new(MathF.Sign(part.Scale.X) * size, MathF.Sign(part.Scale.Y) * size);
        }
    }
}
