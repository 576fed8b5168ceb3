using Protocol.Rooms;

namespace Client;

/// <summary>Hears of every place and every gift that the room has, also of those that were there before the scene.</summary>
public abstract class SpawnerWatch : Component
{
    bool mHasLooked;

    /// <summary>The room may tell of the same one twice.</summary>
    protected abstract void OnSpawnerAdded(Actor spawner);

    protected abstract void OnSpawnerRemoved(string id);

    protected override void OnFirstFrame()
    {
        mHasLooked = true;
        foreach (var spawner in GameManager.GetInstance().GameData.State?.FindAll(Types.SPAWNER) ?? []) OnSpawnerAdded(spawner);
    }

    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);
    }

    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);
    }

    void OnActorAdded(ActorAddedEventArgs e)
    {
        if (mHasLooked && e.ActorAdded.Type == Types.SPAWNER) OnSpawnerAdded(e.ActorAdded);
    }

    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        if (e.ActorRemoved.Type == Types.SPAWNER) OnSpawnerRemoved(e.ActorRemoved.Id);
    }
}
