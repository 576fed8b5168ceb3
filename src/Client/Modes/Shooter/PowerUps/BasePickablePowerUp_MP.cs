using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>The gift on a pad: it follows what the room grows there.</summary>
public sealed class BasePickablePowerUp_MP : PickablePowerUp_MP
{
    static PWGameManager? sAnnouncedIn;

    [Field] GiftTimers mTimers = null!;
    [Field] GiftTip mTip = null!;

    public void InitBasePowerUp(string id)
    {
        Initialise(id);
        Activate();
        if (powerUpType.Length > 0) MyPumbleWarsManager.Instance?.ShowPowerButton(true);
    }

    public override void Initialise(string id)
    {
        base.Initialise(id);
        mTip.SetTutorial(powerUpType, false);
        if (powerUpType.Length == 0) AttemptToDestroy();
        else CheckForMysteryBoxDrop();
    }

    public override bool CheckIfPickable()
    {
        if (Taker is not { } controls || !PickRules.HasFreeHand(controls)) return false;
        GiftTip.Picked(controls, powerUpType);
        return base.CheckIfPickable();
    }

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
        if (mTimers.IsAlive()) mTimers.Rest();
    }

    protected override void OnFrame() => mTimers.Read(powerUpId);

    void CheckForMysteryBoxDrop()
    {
        if (!GiftLook.IsMystery(powerUpType)) return;
        if (!Room.MyPlayer().IsSpectator()) IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_MYSTERY, 0.5f);
        if (!GameManager.GetInstance().IsBRGameMode()) ShowMysteryPowerUpMsg();
    }

    /// <summary>Once a match.</summary>
    static void ShowMysteryPowerUpMsg()
    {
        if (sAnnouncedIn == PWGameManager.Instance) return;
        sAnnouncedIn = PWGameManager.Instance;
        var data = new PopUp.Data(1);
        data.Add("msg", QZ_UI_Screen_Strings.MYSTERY_POWER_INBOUND);
        UIManager.Instance.QueuePush(ScreenId.SpecialMsgPopUpScreenID, data);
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
