using Protocol.Rooms;

namespace Client;

/// <summary>Base class for components that react when the room adds or removes a power-up spawner.</summary>
public abstract class SpawnerWatch : Component
{
    bool mHasBegun, isMystryShowed;

    protected static State? Room => GameManager.GetInstance().GameData.State;

    /// <summary>Announces a mystery power-up the first time that this is called. Does nothing in battle royale.</summary>
    public void AnnounceMystery()
    {
        if (isMystryShowed || GameManager.GetInstance().IsBRGameMode()) return;
        isMystryShowed = true;
        SpecialMsgPopUpScreen.Open(QZ_UI_Screen_Strings.MYSTERY_POWER_INBOUND);
    }

    /// <summary>Called in the first frame. The room may already have some spawners, for example after a rejoin.</summary>
    protected abstract void Begin();

    /// <summary>Called when the room has added a power-up spawner. May be called twice for the same one.</summary>
    protected abstract void OnSpawnerAdded(Actor spawner);

    /// <summary>Called when the room has removed any spawner, even one that was never reported as added.</summary>
    protected abstract void OnSpawnerRemoved(string id);

    protected sealed override void OnFirstFrame()
    {
        mHasBegun = true;
        Begin();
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
        if (mHasBegun && e.ActorAdded.Type == Types.SPAWNER && e.ActorAdded.GetPowerUpSpawner() is not null) OnSpawnerAdded(e.ActorAdded);
    }

    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        if (e.ActorRemoved.Type == Types.SPAWNER) OnSpawnerRemoved(e.ActorRemoved.Id);
    }
}
