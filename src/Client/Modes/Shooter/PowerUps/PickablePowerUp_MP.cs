using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>A power-up on the map. Asks the room for it when a character of this client touches it.</summary>
public class PickablePowerUp_MP : PickableItem
{
    /// <summary>Seconds for the burst effect before the object returns to its pool.</summary>
    const float kBurstTime = 0.8f;

    [Field] GiftLook mLook = null!;
    [Field] List<MinimapSign> listMiniMapiCon = [];
    Poolable? m_poolableObject;

    public string powerUpId { get; private set; } = "";
    public string powerUpType { get; private set; } = "";

    protected static State? Room => GameManager.GetInstance().GameData.State;
    protected PWInputController? Taker => powerUpType.Length > 0 ? PickRules.TakerOf(Colliding) : null;

    public string GetPowerUpId() => powerUpId;

    /// <summary>Shows the power-up that the room's spawner with this id holds now, if it holds one.</summary>
    public virtual void Initialise(string id)
    {
        powerUpId = id;
        Node.Get<CircleCollider>()!.Radius = PickRules.Reach;
        if (Room.GetPowerUpSpawner(id) is not { } spawner) return;
        powerUpType = spawner.powerUpType;
        if (powerUpType.Length == 0) return;
        SetVisuals(powerUpType);
        EnableModel();
        SetShowHideMiniMapiCon();
    }

    public virtual void Activate()
    {
        Pickable = powerUpType.Length > 0;
        if (Pickable) EnablePicker();
    }

    public virtual void EnableModel() => mLook.PopUp();

    public virtual void DisableModel() => mLook.Burst();

    public virtual void Reset()
    {
        Pickable = false;
        powerUpType = "";
        DisableModel();
        SetVisuals("");
        SetShowHideMiniMapiCon();
        DisablePicker();
    }

    /// <summary>Hides the power-up. If the object comes from a pool, returns it there after the burst effect.</summary>
    public virtual void AttemptToDestroy()
    {
        Reset();
        if (m_poolableObject is not null) Schedule(m_poolableObject.GiveBack, kBurstTime);
    }

    public void SetVisuals(string type) => mLook.Choose(type);

    public void SetShowHideMiniMapiCon()
    {
        foreach (var sign in listMiniMapiCon) sign.Enabled = powerUpType.Length > 0 && MinimapSign.AreWanted;
    }

    public override bool CheckIfPickable() => Taker is { } controls && ChecksForBR(controls, powerUpType);

    /// <summary>Whether the character has room for the power-up. If not, tells the player why. A slot in cooldown can still take more.</summary>
    public static bool ChecksForBR(PWInputController controller, string type)
    {
        if (PickRules.HasRoomFor(controller, type)) return true;
        switch (type)
        {
            case Powerup.AMMO: ShowAmmoIsFullMessage(controller); break;
            case Powerup.SPEED: ShowSpeedSlotIsFullMessage(controller); break;
            case Powerup.HEALTH: ShowHealthSlotIsFullMessage(controller); break;
            case Powerup.GRENADE: ShowGrenadeSlotIsFullMessage(controller); break;
            case Powerup.SUPERWEAPON: PickRules.TellFull(controller, type); break;
        }
        return false;
    }

    public override void Pick(Node picker)
    {
        if (PickRules.TakerOf(picker) is { } controls) PickRules.RequestPowerUp(controls, GetPowerUpId());
    }

    protected override void OnCreated()
    {
        m_poolableObject = Node.Get<Poolable>();
        SetShowHideMiniMapiCon();
    }

    protected static void ShowPowerUpEquippedMessage(Actor? playerActor) => PickRules.TellHandIsFull(playerActor);

    static void ShowAmmoIsFullMessage(PWInputController controller) => PickRules.TellFull(controller, Powerup.AMMO);
    static void ShowSpeedSlotIsFullMessage(PWInputController controller) => PickRules.TellFull(controller, Powerup.SPEED);
    static void ShowHealthSlotIsFullMessage(PWInputController controller) => PickRules.TellFull(controller, Powerup.HEALTH);
    static void ShowGrenadeSlotIsFullMessage(PWInputController controller) => PickRules.TellFull(controller, Powerup.GRENADE);
}
