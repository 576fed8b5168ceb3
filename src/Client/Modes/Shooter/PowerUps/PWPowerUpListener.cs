using PowerUpSlotSystem;
using Protocol.Rooms;

namespace Client;

/// <summary>One place of a royale with its glowing base; what fell from the sky is larger and golden.</summary>
public sealed class PWPowerUpListener : ActorCompListener
{
    const float kFalls = 12, kFallsFor = 1.2f, kAirDropSize = 1.35f;

    [Field] PickableItem Item = null!;
    [Field] GiftLook mLook = null!;
    [Field] GiftTimers mTimers = null!;
    [Field] GiftTip mTip = null!;
    [Field] Image Glow = null!;
    [Field] Image BaseGlow = null!;
    [Field] Image cooldownFiller = null!;
    bool isInitialised;

    public string PowerUpID { get; set; } = "";
    public string PowerUpType { get; private set; } = "";

    static State? Room => GameManager.GetInstance().GameData.State;
    static PWPowerUpSkinnerConfig? SuperPowerUpSkinner => PWPowerUpSkinnerConfig.Of(Powerup.SUPERWEAPON);
    bool IsAirDrop => Room.GetPowerUpActor(PowerUpID)?.FindOne<AirDrop>(Types.AIR_DROP) is { IsAirDrop: true };

    public void Initialise()
    {
        if (isInitialised) return;
        isInitialised = true;
        Item.Touched += SendPowerUpPickedData;
        OnPickedPowerUp();
        if (!IsAirDrop) return;
        mLook.Node.Position = new(0, kFalls);
        mLook.Node.MoveTo(0, 0, kFallsFor).With(Ease.OutBounce);
    }

    /// <summary>Shows what the room says lies here now.</summary>
    public void OnPickedPowerUp()
    {
        SetModel(Room.PowerUpType(PowerUpID));
        if (!Room.MyPlayer().IsSpectator()) mTip.SetTutorial(PowerUpType, false);
    }

    public void SetModel(string type)
    {
        PowerUpType = type;
        mLook.Show(type, IsAirDrop ? kAirDropSize : 1);
        if (Item.Pickable = Glow.Node.Active = BaseGlow.Node.Active = type.Length > 0) Item.EnablePicker();
        else Item.DisablePicker();
        if ((IsAirDrop ? SuperPowerUpSkinner : PWPowerUpSkinnerConfig.Of(type)) is not { } skin) return;
        (Glow.Sprite, BaseGlow.Sprite) = (MyPumbleWarsManager.GetPowerUpGlow(type), MyPumbleWarsManager.GetPowerUpBaseGlow(type));
        (Glow.Color, BaseGlow.Color) = (skin.GlowColor, skin.BaseColor);
    }

    /// <summary>Its burst is still seen.</summary>
    public void Vanish()
    {
        SetModel("");
        Node.Destroy(1);
    }

    public void SendPowerUpPickedData(Node player, PickableItem item)
    {
        if (PowerUpType.Length == 0 || PickRules.TakerOf(player) is not { } controls || !PickRules.HasFreeHand(controls)) return;
        GiftTip.Picked(controls, PowerUpType);
        if (PickRules.ChecksForBR(controls, PowerUpType, waitsForSlot: true)) PickRules.Ask(controls, PowerUpID);
    }

    protected override void OnFirstFrame() => Initialise();

    protected override void OnFrame()
    {
        mTimers.Read(PowerUpID);
        if (cooldownFiller.Node.Active = mTimers.CoolDown > 0) cooldownFiller.Fill = mTimers.CoolDown;
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (isInitialised && e.CompUpdated.Type == Types.POWERUP_SPAWNER && e.actorId == PowerUpID) OnPickedPowerUp();
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (isInitialised && e.CompAdded.Type == Types.POWERUP_SPAWNER && e.ActorId == PowerUpID) OnPickedPowerUp();
    }
}
