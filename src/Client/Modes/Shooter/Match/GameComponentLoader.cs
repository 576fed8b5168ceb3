namespace Client;

/// <summary>Loads the parts of the match that belong to its map: the map itself and what lies on it.</summary>
public sealed class GameComponentLoader : Component
{
    [Field] Node? mParent;

    readonly Dictionary<string, Job<Node>> _operationHandles = [];
    readonly List<Node> _components = [];
    BundleInfoConfig? _config;

    public static GameComponentLoader? Instance { get; private set; }

    /// <summary>Whether everything is loaded. A map without parts is complete at once.</summary>
    public bool DidLoadComponents() => _hasBegun && _operationHandles.Values.All(job => job.IsDone);

    bool _hasBegun;

    protected override void OnCreated() => Instance = this;

    protected override void OnFirstFrame()
    {
        GameManager game = GameManager.GetInstance();
        string key = game.IsTryHeroTutorial ? GameDataConfig.TRY_KEY
            : game.IsRumbleOnboarding ? GameDataConfig.RUMBLE_KEY
            : game.IsPWTutorial ? GameDataConfig.TUT_KEY
            : game.Map.ToString().ToLowerInvariant();
        Load(game.configData?.gameDataConfig.GetBundleInfoConfig(key));
        _hasBegun = true;
    }

    protected override void OnDestroyed()
    {
        foreach (var job in _operationHandles.Values) job.Release();
        _operationHandles.Clear();
        _components.Clear();
        if (Instance == this) Instance = null;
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
