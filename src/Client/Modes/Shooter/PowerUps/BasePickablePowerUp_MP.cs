using Client;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace PowerUpSlotSystem;

/// <summary>A power-up on a fixed spawn point: shows what the room has spawned there.</summary>
public sealed class BasePickablePowerUp_MP : PickablePowerUp_MP
{
    [Field] GiftTimers mTimers = null!;
    [Field] GiftTip mTip = null!;

    public void InitBasePowerUp(string id)
    {
        Initialise(id);
        Activate();
        if (powerUpType.Length > 0) MyPumbleWarsManager.Instance?.ShowPowerButton(true);
    }

    /// <summary>Brings the power-up up to date after it was disabled. With false, does nothing.</summary>
    public void ToggleEnablePowerUp(bool isOn)
    {
        if (!isOn || powerUpId.Length == 0) return;
        // During its cooldown, a spawn point is empty.
        if (GetCoolDownTimer() is { IsRunning: true }) Reset();
        else InitBasePowerUp(powerUpId);
    }

    public override void Initialise(string id)
    {
        base.Initialise(id);
        SetTutorial(powerUpType, isPicked: false);
        if (powerUpType.Length == 0) AttemptToDestroy();
        else CheckForMysteryBoxDrop();
    }

    public void SetTutorial(string type, bool isPicked) => mTip.SetTutorial(type, isPicked);

    /// <summary>Called when a character tries to take the power-up. Returns whether it may, and otherwise tells the player why not.</summary>
    public override bool CheckIfPickable()
    {
        if (Taker is not { } controls) return false;
        Actor? player = controls.Player;
        if (IsPlayerPowerUpCoolDown(player))
        {
            ShowPowerUpInCoolDownMessage(player);
            return false;
        }
        if (PickRules.IsHandFull(player))
        {
            ShowPowerUpEquippedMessage(player);
            return false;
        }
        // Has no effect on today's maps: only power-ups of battle royale are explained, and those use PWPowerUpListener instead of this class.
        GiftTip.Picked(controls, powerUpType);
        return ChecksForBR(controls, powerUpType);
    }

    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.AddEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
        ToggleEnablePowerUp(true);
    }

    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.RemoveEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
        if (mTimers.IsAlive()) mTimers.Rest();
    }

    protected override void OnFrame()
    {
        mTimers.UpdateCoolDownVisuals(GetCoolDownTimer());
        mTimers.CheckForPowerUpRefresh(GetRefreshTimer());
    }

    Acs.Timer? GetCoolDownTimer() => GiftTimers.CoolDownOf(powerUpId);
    Acs.Timer? GetRefreshTimer() => GiftTimers.RefreshOf(powerUpId);

    static bool IsPlayerPowerUpCoolDown(Actor? playerActor) => PickRules.MustWait(playerActor);
    static void ShowPowerUpInCoolDownMessage(Actor? playerActor) => PickRules.TellToWait(playerActor);

    void CheckForMysteryBoxDrop()
    {
        if (!GiftLook.IsMystery(powerUpType)) return;
        if (!Room.MyPlayer().IsSpectator()) IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_MYSTERY, delay: 0.5f);
        Node.GetAbove<SpawnerWatch>()?.AnnounceMystery();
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
