using Protocol.Rooms;

namespace Client;

/// <summary>The places of a royale: some grow gifts all the time, the others stay bare until one falls from the sky.</summary>
public sealed class PWPowerUpSpawnController : SpawnerWatch
{
    [Field] Template mPlace = null!;
    [Field] Template mPrefabPowerUp = null!;
    readonly Dictionary<string, PWPowerUpListener> mListeners = [];
    List<Node> listPowerUpSpawnPositions = [];

    /// <summary>It takes the room's own id: loot comes and goes between the numbers.</summary>
    public void SpawnPowerUp(int index, string id)
    {
        if (index < 0 || index >= listPowerUpSpawnPositions.Count || mListeners.ContainsKey(id)) return;
        var place = listPowerUpSpawnPositions[index];
        var listener = mListeners[id] = mPrefabPowerUp.Make(place).Get<PWPowerUpListener>()!;
        listener.PowerUpID = place.Get<PWPowerUpIdentifier>()!.PowerUpId = id;
    }

    protected override void OnFirstFrame()
    {
        listPowerUpSpawnPositions = PWPowerUpIdentifier.MakePlaces(Node, mPlace);
        base.OnFirstFrame();
    }

    protected override void OnSpawnerAdded(Actor spawner) => SpawnPowerUp(PWPowerUpIdentifier.IndexOf(spawner, listPowerUpSpawnPositions), spawner.Id);

    protected override void OnSpawnerRemoved(string id)
    {
        if (mListeners.Remove(id, out var listener) && listener.IsAlive()) listener.Vanish();
    }
}
