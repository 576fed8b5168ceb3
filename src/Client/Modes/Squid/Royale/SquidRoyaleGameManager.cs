namespace Client;

/// <summary>Fetches the stages of all rounds once for a scene.</summary>
public sealed class SquidRoyaleGameManager : Component
{
    const string kLabel = "minigames_sr";

    /// <summary>What the names of the stages end with, and how the game calls them.</summary>
    static readonly (string End, string Key)[] sKeys =
        [("main_RLGL_Game_UI", "rlgl"), ("main_TW_Game_UI", "tow"), ("main_HC_Game_UI", "hc"), ("main_GB_Game_UI", "gb"), ("main_Marble_Game_UI", "mr")];

    public static SquidRoyaleGameManager? Instance { get; private set; }

    public Dictionary<string, Template> dicGameObjectAssets { get; } = [];

    protected override void OnCreated()
    {
        Instance = this;
        LoadMiniGameAddressables(kLabel).For(this).Forget();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    async Task LoadMiniGameAddressables(string label)
    {
        foreach (var stage in await Content.LoadAll<Template>(label) ?? [])
            if (KeyOf(stage.Name) is { } key) dicGameObjectAssets.TryAdd(key, stage);
    }

    public static string? KeyOf(string stage) => Array.Find(sKeys, known => stage.EndsWith(known.End, StringComparison.Ordinal)).Key;
}
