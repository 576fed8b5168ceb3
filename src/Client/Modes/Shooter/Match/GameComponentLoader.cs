namespace Client;

/// <summary>Loads what the configuration adds to the scene of a match, for example the map.</summary>
public sealed class GameComponentLoader : Component
{
    [Field] Node? mParent;

    readonly Dictionary<string, Job<Node>> _operationHandles = [];
    /// <summary>What has been loaded. Not in use.</summary>
    readonly List<Node> _components = [];
    BundleInfoConfig? _config;
    bool _hasBegun;

    public static GameComponentLoader? Instance { get; private set; }

    public bool DidLoadComponents() => _hasBegun && _operationHandles.Values.All(job => job.IsDone);

    protected override void OnCreated() => Instance = this;

    protected override void OnFirstFrame()
    {
        GameManager game = GameManager.GetInstance();
        Load(game.configData?.gameDataConfig.GetBundleInfoConfig(KeyOf(game)));
        _hasBegun = true;
    }

    protected override void OnDestroyed()
    {
        foreach (var job in _operationHandles.Values) job.Release();
        _operationHandles.Clear();
        _components.Clear();
        if (Instance == this) Instance = null;
    }

    /// <summary>The key of the running match in the configuration. The arena and the tutorials have their own; otherwise it is the map.</summary>
    static string KeyOf(GameManager game)
    {
        if (game.IsTryHeroTutorial) return GameDataConfig.TRY_KEY;
        if (game.IsRumbleOnboarding) return GameDataConfig.RUMBLE_KEY;
        if (game.IsPWTutorial) return GameDataConfig.TUT_KEY;
        return game.Map.ToString().ToLowerInvariant();
    }

    void Load(BundleInfoConfig? config)
    {
        _config = config;
        foreach (string address in config?.GameComponentAddresses ?? [])
        {
            if (_operationHandles.ContainsKey(address)) continue;
            var job = Content.Make(address, mParent ?? Node);
            _operationHandles[address] = job;
            job.Completed += _ => OnLoaded(job);
        }
    }

    void OnLoaded(Job<Node> job)
    {
        if (job.Value is not { } node) return;
        if (!this.IsAlive())
        {
            node.Destroy();
            return;
        }
        node.Position = new(_config!.Offset.X, _config.Offset.Y);
        _components.Add(node);
    }
}
