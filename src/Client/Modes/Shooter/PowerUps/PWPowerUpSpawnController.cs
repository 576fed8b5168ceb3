using Protocol.Rooms;

namespace Client;

/// <summary>Creates the spawn points for power-ups in battle royale. Some are always in use, the others only after an air drop.</summary>
public sealed class PWPowerUpSpawnController : SpawnerWatch
{
    [Field] Template mPlace = null!;
    [Field] Template mPrefabPowerUp = null!;
    readonly Dictionary<string, PWPowerUpListener> mListeners = [];
    List<Node> listPowerUpSpawnPositions = [];
    bool isInitialised;

    /// <summary>Creates the spawn points that the room already has.</summary>
    public void InitSpawnerBaseOnReconnect()
    {
        if (Room.GetNumberOfSpawnPoints() == 0) return;
        Initialise();
        MyPumbleWarsManager.Instance?.InitPowerupButtonOnReconnect();
    }

    public void Initialise()
    {
        if (isInitialised) return;
        isInitialised = true;
        foreach (var spawner in Room.GetAllPowerUpSpawners()) CreateSpawnPoint(spawner);
    }

    /// <summary>Creates the spawn point at the position with this index, and gives it the id that it has in the room.</summary>
    public void SpawnPowerUp(int index, string id)
    {
        if (index < 0 || index >= listPowerUpSpawnPositions.Count || mListeners.ContainsKey(id)) return;
        var place = listPowerUpSpawnPositions[index];
        var listener = mPrefabPowerUp.Make(place).Get<PWPowerUpListener>()!;
        mListeners[id] = listener;
        place.Get<PWPowerUpIdentifier>()!.PowerUpId = id;
        listener.PowerUpID = id;
    }

    /// <summary>Index of the position with this name, or -1.</summary>
    public int GetSpawnIndex(string spawnId) => PWPowerUpIdentifier.IndexOfNode(listPowerUpSpawnPositions, spawnId);

    protected override void Begin()
    {
        listPowerUpSpawnPositions = PWPowerUpIdentifier.MakePlaces(Node, mPlace);
        InitSpawnerBaseOnReconnect();
    }

    protected override void OnSpawnerAdded(Actor spawner)
    {
        if (isInitialised) CreateSpawnPoint(spawner);
        else Initialise(); // creates the spawn points of all spawners, this one included
    }

    protected override void OnSpawnerRemoved(string id)
    {
        if (mListeners.Remove(id, out var listener) && listener.IsAlive()) listener.Vanish();
    }

    void CreateSpawnPoint(Actor spawner)
    {
        string tag = spawner.GetTagData()?.tagId ?? "";
        // The tag of an air drop is the name of its position. Spawners without a tag have the number of their position as their id.
        int index = tag.Length > 0 ? GetSpawnIndex(tag) : PWPowerUpIdentifier.IndexOfNumber(spawner.Id);
        // Loot has a tag as well, but lies anywhere, so it isn't created here.
        bool hasPosition = index >= 0;
        if (hasPosition) SpawnPowerUp(index, spawner.Id);
    }
}
