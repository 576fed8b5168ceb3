using PowerUpSlotSystem;
using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>A spawn point for power-ups in battle royale, with its glowing base. Air drops are larger and golden.</summary>
public sealed class PWPowerUpListener : ActorCompListener
{
    [Field] PickableItem Item = null!;
    [Field] GiftLook mLook = null!;
    [Field] GiftTimers mTimers = null!;
    [Field] GiftTip mTip = null!;
    [Field] MinimapSign mSign = null!;
    [Field] Image Base = null!;
    [Field] Image Glow = null!;
    [Field] Image BaseGlow = null!;
    [Field] PWPowerUpSkinnerConfig NormalPowerUpSkinner = null!;
    [Field] PWPowerUpSkinnerConfig SuperPowerUpSkinner = null!;
    /// <summary>Height in units from which an air drop falls, and the seconds that it takes.</summary>
    [Field] float mFallsFrom = 12, mFallsFor = 1.2f;
    bool isInitialised;

    public string PowerUpID { get; set; } = "";
    public string PowerUpType { get; private set; } = "";

    static State? Room => GameManager.GetInstance().GameData.State;
    bool IsAirDrop => Room.GetPowerUpActor(PowerUpID).GetAirDrop() is { IsAirDrop: true };

    public void InitSpawnerOnReconnect()
    {
        if (Room.GetPowerUpSpawner(PowerUpID) is not null) Initialise();
    }

    public void Initialise()
    {
        if (isInitialised) return;
        isInitialised = true;
        Item.Node.Get<CircleCollider>()!.Radius = PickRules.Reach;
        Item.Touched += SendPowerUpPickedData;
        OnPickedPowerUp();
        if (!IsAirDrop) return;
        mLook.Node.Position = new(0, mFallsFrom);
        mLook.Node.MoveTo(0, 0, mFallsFor).With(Ease.OutBounce);
    }

    /// <summary>Shows the power-up that the room has here now.</summary>
    public void OnPickedPowerUp()
    {
        PowerUpType = Room.PowerUpType(PowerUpID);
        SetModel(PowerUpType);
        SetTutorial(PowerUpType, isPicked: false);
        ShowMysteryPowerUpMsg();
    }

    public void SetModel(string type)
    {
        bool isThere = type.Length > 0;
        Item.Pickable = isThere;
        Glow.Node.Active = isThere;
        BaseGlow.Node.Active = isThere;
        mSign.Enabled = isThere && MinimapSign.AreWanted;
        mLook.Choose(type);
        if (isThere)
        {
            SetSkin(type);
            Item.EnablePicker();
        }
        else
        {
            mLook.Burst();
            Item.DisablePicker();
        }
    }

    public void SetTutorial(string type, bool isPicked) => mTip.SetTutorial(type, isPicked);

    public void ShowMysteryPowerUpMsg()
    {
        if (GiftLook.IsMystery(PowerUpType)) Node.GetAbove<SpawnerWatch>()?.AnnounceMystery();
    }

    /// <summary>Removes the spawn point, after a second for the burst effect.</summary>
    public void Vanish()
    {
        PowerUpType = "";
        SetModel("");
        SetTutorial("", isPicked: false);
        Node.Destroy(1);
    }

    /// <summary>Asks the room for the power-up if the player may take it, or tells them why not. A slot in cooldown counts as full.</summary>
    public void SendPowerUpPickedData(Node player, PickableItem item)
    {
        if (PowerUpType.Length == 0 || PickRules.TakerOf(player) is not { } controls) return;
        if (PickRules.MustWait(controls.Player)) PickRules.TellToWait(controls.Player);
        else if (PickRules.IsHandFull(controls.Player)) PickRules.TellHandIsFull(controls.Player);
        else
        {
            // The tips close even if the player has no room for the power-up.
            GiftTip.Picked(controls, PowerUpType);
            bool isInCoolDown = controls.SlotOf(PowerUpType) is { IsInCoolDown: true };
            if (PickRules.HasRoomFor(controls, PowerUpType) && !isInCoolDown) PickRules.RequestPowerUp(controls, PowerUpID);
            else PickRules.TellFull(controls, PowerUpType);
        }
    }

    protected override void OnFirstFrame() => InitSpawnerOnReconnect();

    protected override void OnFrame()
    {
        mTimers.UpdateCoolDownVisuals(GetCoolDownTimer());
        mTimers.CheckForPowerUpRefresh(GetRefreshTimer());
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.POWERUP_SPAWNER && e.ActorId == PowerUpID) Initialise();
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type != Types.POWERUP_SPAWNER) return;
        if (e.actorId != PowerUpID)
        {
            // If the player has picked up another power-up, all tips were closed, but this one may still be needed.
            SetTutorial(PowerUpType, isPicked: false);
            return;
        }
        Initialise();
        OnPickedPowerUp();
    }

    Acs.Timer? GetCoolDownTimer() => GiftTimers.CoolDownOf(PowerUpID);
    Acs.Timer? GetRefreshTimer() => GiftTimers.RefreshOf(PowerUpID);

    void SetSkin(string type)
    {
        bool isAirDrop = IsAirDrop;
        var skin = isAirDrop ? SuperPowerUpSkinner : NormalPowerUpSkinner;
        // An air drop always glows golden, any other power-up in the colour of its type.
        var glowSkin = isAirDrop ? skin : (PWPowerUpSkinnerConfig.Of(type) ?? skin);
        Base.Sprite = MyPumbleWarsManager.GetPowerUpBase(type);
        Base.Color = skin.BaseColor;
        Glow.Sprite = MyPumbleWarsManager.GetPowerUpGlow(type) ?? Content.Get<Sprite>(skin.GlowSprite);
        Glow.Color = glowSkin.GlowColor;
        BaseGlow.Sprite = MyPumbleWarsManager.GetPowerUpBaseGlow(type) ?? Content.Get<Sprite>(skin.BaseGlowSprite);
        BaseGlow.Color = glowSkin.BaseColor;
        mLook.PopUp(skin.Size);
    }
}
