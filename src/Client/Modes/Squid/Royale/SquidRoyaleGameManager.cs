namespace Client;

/// <summary>Loads the stages of all rounds when the scene is created.</summary>
public sealed class SquidRoyaleGameManager : Component
{
    const string kLabel = "minigames_sr";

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

    /// <summary>Short name of a stage; null if no round is played on it.</summary>
    static string? KeyOf(string stage) =>
        MatchRules.Of<RoundRules>().Kinds.Values.FirstOrDefault(round => stage.EndsWith(round.Stage, StringComparison.Ordinal))?.Key;
}
