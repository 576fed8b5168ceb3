namespace Client;

/// <summary>Loads the arenas of Pool Party, and shows the arena of the current game.</summary>
public sealed class DPGAssetsManager : Component
{
    internal const string kLabel = "minigames_dpg";

    [Field] Node trSR_GAMES_HOLDER = null!;
    [Field] Camera m_OrthographicCamera = null!;

    Node? mArena;
    string mShownGameId = "";

    public static DPGAssetsManager? Instance { get; private set; }

    public Dictionary<string, Template> dicGameObjectAssets { get; } = [];

    /// <summary>True once the arenas are loaded.</summary>
    public static bool IsReady => Instance is { dicGameObjectAssets.Count: > 0 };

    protected override void OnCreated()
    {
        Instance = this;
        Screen.Resized += FitCamera;
        LoadMiniGameAddressables(kLabel).For(this).Forget();
    }

    protected override void OnDestroyed()
    {
        Screen.Resized -= FitCamera;
        if (Instance == this) Instance = null;
    }

    async Task LoadMiniGameAddressables(string label)
    {
        foreach (var arena in await Content.LoadAll<Template>(label) ?? []) dicGameObjectAssets.TryAdd(arena.Name, arena);
        FitCamera();
    }

    /// <summary>Shows the arena of the current game in place of the previous one. If there is no current game, shows the arena of Floor is Lava.</summary>
    public void InitGameMode()
    {
        string id = PartyRoom.GameId is { Length: > 0 } played ? played : DPGGameManager.FloorIsLavaId;
        if (id == mShownGameId || DPGUIColorInfoHandler.GetGameInfoFor(id) is not { } game) return;
        if (!dicGameObjectAssets.TryGetValue(game.Arena, out var template)) return;
        mShownGameId = id;
        mArena?.Destroy();
        mArena = template.Make(trSR_GAMES_HOLDER);
        mArena.Active = true;
        FitCamera();
    }

    void FitCamera() => m_OrthographicCamera.Size = StageView.Size;
}
