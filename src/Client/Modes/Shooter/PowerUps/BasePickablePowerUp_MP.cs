using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>A place where gifts come again: it counts the seconds, and blinks before it changes.</summary>
public sealed class BasePickablePowerUp_MP : PickablePowerUp_MP
{
    const int kBlinksAt = 4000;

    [Field] Label CoolDownText = null!;

    int mShown = -1;

    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.AddEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
        if (powerUpId.Length > 0) InitBasePowerUp(powerUpId);
    }

    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.RemoveEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
    }

    public void InitBasePowerUp(string id)
    {
        Initialise(id);
        Activate();
        if (powerUpType.Length > 0) MyPumbleWarsManager.Instance?.ShowPowerButton(true);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Actor? place = Room.GetPowerUpActor(powerUpId);
        int left = place.GetTimer(Ids.SPAWN_COOL_DOWN_TIMER)?.TimeLeft ?? 0;
        int seconds = powerUpType.Length == 0 ? (left + 999) / 1000 : 0;
        if (seconds != mShown) CoolDownText.Text = (mShown = seconds) is > 0 and <= 9 ? $"{seconds}" : "";
        if (powerUpType.Length > 0 && Model is { } model)
            model.Active = place.GetTimer(Ids.POWER_SPAWNER_REFRESH_TIME) is not { TimeLeft: > 0 and < kBlinksAt } || Clock.Now * 5 % 1 < 0.6f;
    }

    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type == Types.POWERUP_SPAWNER && e.actorId == powerUpId) InitBasePowerUp(powerUpId);
    }

    void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.POWERUP_SPAWNER && e.ActorId == powerUpId) InitBasePowerUp(powerUpId);
    }
}
