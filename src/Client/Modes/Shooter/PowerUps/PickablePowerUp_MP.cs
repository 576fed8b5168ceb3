using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>A gift on the map: whoever of mine touches it asks the room for it.</summary>
public class PickablePowerUp_MP : PickableItem
{
    /// <summary>Seconds for its burst before it goes back into its pool.</summary>
    const float kBursts = 0.8f;

    [Field] GiftLook mLook = null!;
    Poolable? m_poolableObject;

    public string powerUpId { get; private set; } = "";
    public string powerUpType { get; private set; } = "";

    protected static State? Room => GameManager.GetInstance().GameData.State;

    /// <summary>Shows what the room says lies here now.</summary>
    public virtual void Initialise(string id)
    {
        powerUpId = id;
        SetVisuals(powerUpType = Room.PowerUpType(id));
    }

    public virtual void Activate()
    {
        if (Pickable = powerUpType.Length > 0) EnablePicker();
    }

    public virtual void Reset()
    {
        Pickable = false;
        SetVisuals(powerUpType = "");
        DisablePicker();
    }

    public virtual void AttemptToDestroy()
    {
        Reset();
        if (m_poolableObject is not null) Schedule(m_poolableObject.GiveBack, kBursts);
    }

    public void SetVisuals(string type) => mLook.Show(type);

    public override bool CheckIfPickable() => Taker is { } controls && PickRules.ChecksForBR(controls, powerUpType);

    public override void Pick(Node picker)
    {
        if (PickRules.TakerOf(picker) is { } controls) PickRules.Ask(controls, powerUpId);
    }

    protected PWInputController? Taker => powerUpType.Length > 0 ? PickRules.TakerOf(Colliding) : null;

    protected override void OnCreated() => m_poolableObject = Node.Get<Poolable>();
}
