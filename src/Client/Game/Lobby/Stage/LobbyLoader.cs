namespace Client;

/// <summary>Loads the scenery of a lobby, which belongs to a map, an event or a player. Calls back when that has succeeded or failed.</summary>
public sealed class LobbyLoader : Component
{
    const string kDefaultLobby = "zun_lobby_tdm", kDecorated = "a decorated room";

    static LobbyLoader? instance;

    [Field] AnimatedLoaderView? m_animLoader;
    [Field] SpawnPointGenerator spawnPointGenerator = null!;

    /// <summary>Null in scenes whose lobby can't be decorated. There, <see cref="LoadCustomLobby"/> is never called.</summary>
    [Field] DecoratedLobby? m_customLobby;

    readonly List<Action<bool>> callbacks = [];
    readonly List<Job<Node>> _operations = [];
    Node? lobbyObject;

    /// <summary>Address of the lobby that is being loaded, or <see cref="kDecorated"/> for a decorated one. Empty if none is being loaded.</summary>
    string sMapAddress = "";

    public static LobbyLoader? GetInstance() => instance;

    protected override void OnCreated()
    {
        instance = this;
        ShowLoading(true);
    }

    protected override void OnDestroyed()
    {
        foreach (var operation in _operations) operation.Release();
        if (instance == this) instance = null;
    }

    public bool IsShowingLoading => m_animLoader is { Node.Active: true };

    public void ShowLoading(bool value) => m_animLoader?.ShowLoading(value, text: "");

    public void LoadLobby(Protocol.Rooms.GameMap map, Action<bool>? callback)
    {
        if (m_customLobby != null && DecoratedLobby.ShouldLoadCustomLobbyForGameEvent())
        {
            LoadCustomLobby(playerGame: null, callback);
            return;
        }
        AddCallback(callback);
        LoadStaticLobby(map);
    }

    /// <summary>Loads the lobby that a player has decorated, or the lobby of the room's event if <paramref name="playerGame"/> is null.</summary>
    public void LoadCustomLobby(VLPlayerGame? playerGame, Action<bool>? callback)
    {
        AddCallback(callback);
        sMapAddress = kDecorated;
        m_customLobby?.LoadCustomizedLobby(playerGame, isLoaded =>
        {
            // Another lobby may have been requested in the meantime.
            if (sMapAddress != kDecorated) return;
            DestroyPreviousLobby();
            sMapAddress = "";
            ShowLoading(false);
            RaiseMapLoadedCallback(isLoaded);
        });
    }

    public void LoadStaticLobby(Protocol.Rooms.GameMap map) =>
        LoadLobby(GameManager.GetInstance().configData?.gameDataConfig.GetBundleInfoConfig(map)?.LobbyAddress);

    /// <summary>Loads a lobby, unless it is already loading.</summary>
    /// <param name="mapAddress">If empty, the default lobby for maps without their own.</param>
    public void LoadLobby(string? mapAddress)
    {
        if (string.IsNullOrEmpty(mapAddress)) mapAddress = kDefaultLobby;
        if (sMapAddress == mapAddress) return;
        sMapAddress = mapAddress;
        ShowLoading(true);
        var job = Content.Make(mapAddress, Node);
        _operations.Add(job);
        job.Completed += _ => OnOperationCompleted(job, mapAddress);
    }

    void OnOperationCompleted(Job<Node> job, string mapAddress)
    {
        if (!this.IsAlive() || mapAddress != sMapAddress)
        {
            job.Value?.Destroy();
            return;
        }
        DestroyPreviousLobby();
        m_customLobby?.Room.Active = false;
        lobbyObject = job.Value;
        sMapAddress = "";
        spawnPointGenerator.SetSpawnPoints(lobbyObject);
        ShowLoading(false);
        RaiseMapLoadedCallback(job.Succeeded && lobbyObject != null);
    }

    void DestroyPreviousLobby()
    {
        lobbyObject?.Destroy();
        lobbyObject = null;
    }

    public Node? GetLobbyObject() => m_customLobby is { Room.Active: true } ? m_customLobby.Room : lobbyObject;

    public void AddCallback(Action<bool>? callback)
    {
        if (callback != null && !callbacks.Contains(callback)) callbacks.Add(callback);
    }

    public void CancelLobbyLoad(Action<bool> callback) => callbacks.Remove(callback);

    void RaiseMapLoadedCallback(bool isSuccess)
    {
        var waiting = callbacks.ToArray();
        callbacks.Clear();
        foreach (var callback in waiting) callback(isSuccess);
    }
}
