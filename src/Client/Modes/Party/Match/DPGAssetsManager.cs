namespace Client;

/// <summary>Puts up the arena of each game of a party.</summary>
public sealed class DPGAssetsManager : Component
{
    internal const string kLabel = "minigames_dpg";

    [Field] Node trSR_GAMES_HOLDER = null!;
    [Field] Camera m_OrthographicCamera = null!;

    Node? mArena;
    string mShown = "";

    public static DPGAssetsManager? Instance { get; private set; }

    public Dictionary<string, Template> dicGameObjectAssets { get; } = [];

    /// <summary>All arenas are there.</summary>
    public static bool IsReady => Instance is { dicGameObjectAssets.Count: > 0 };

    protected override void OnCreated()
    {
        Instance = this;
        Screen.Resized += Size;
        LoadMiniGameAddressables(kLabel).For(this).Forget();
    }

    protected override void OnDestroyed()
    {
        Screen.Resized -= Size;
        if (Instance == this) Instance = null;
    }

    async Task LoadMiniGameAddressables(string label)
    {
        foreach (var arena in await Content.LoadAll<Template>(label) ?? []) dicGameObjectAssets.TryAdd(arena.Name, arena);
        Size();
    }

    /// <summary>Only the arena of the game that is played is there, before the first one that over the lava: each fills much memory.</summary>
    public void InitGameMode()
    {
        string id = PartyRoom.GameId is { Length: > 0 } played ? played : DPGGameManager.FloorIsLavaId;
        if (id == mShown || DPGUIColorInfoHandler.GetGameInfoFor(id) is not { } game
            || dicGameObjectAssets.FirstOrDefault(known => known.Key.EndsWith(game.Arena, StringComparison.Ordinal)).Value is not { } template) return;
        mShown = id;
        mArena?.Destroy();
        mArena = template.Make(trSR_GAMES_HOLDER);
        mArena.Active = true;
        Size();
    }

    void Size() => m_OrthographicCamera.Size = StageView.Size;
}
