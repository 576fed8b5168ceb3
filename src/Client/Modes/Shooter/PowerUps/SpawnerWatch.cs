using Protocol.Rooms;

namespace Client;

/// <summary>Hears of every place and every gift that the room adds or takes away, from its first frame on.</summary>
public abstract class SpawnerWatch : Component
{
    bool mHasBegun, isMystryShowed;

    protected static State? Room => GameManager.GetInstance().GameData.State;

    /// <summary>Once a match, and never in a royale.</summary>
    public void AnnounceMystery()
    {
        if (isMystryShowed || GameManager.GetInstance().IsBRGameMode()) return;
        isMystryShowed = true;
        SpecialMsgPopUpScreen.Open(QZ_UI_Screen_Strings.MYSTERY_POWER_INBOUND);
    }

    /// <summary>The room may have some already, as when I come back into a match.</summary>
    protected abstract void Begin();

    /// <summary>The room may tell of the same one twice.</summary>
    protected abstract void OnSpawnerAdded(Actor spawner);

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
