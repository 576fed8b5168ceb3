using Protocol.Rooms;

namespace Client;

/// <summary>A box full of gifts: who of mine comes close opens it.</summary>
public sealed class LootBoxZone : ButtonZone
{
    const float kAsksAgain = 1;

    [Field] LootBox mBox = null!;
    [Field] MinimapSign mMiniMapiCon = null!;
    Actor? lootBoxOpenerActor;
    float mNextAsk;
    bool mHasOpenedHere;

    public string lootBoxId { get; private set; } = "";
    public LootBoxTier lootBoxType { get; private set; }
    public bool isOpened { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    public void Initialise(string id, LootBoxTier tier)
    {
        (lootBoxId, lootBoxType) = (id, tier);
        (Automatic, Needs) = (true, ZoneUser.Character);
        mBox.Initialise(tier, SendLootBoxOpenedAction);
        CheckIfLootBoxIsOpened();
    }

    public bool IsLootBoxOpened() => isOpened = Game.GameData.State.GetOpenedLootBoxes()?.ids.Contains(lootBoxId) == true;

    public void CheckIfLootBoxIsOpened()
    {
        if (isOpened || !IsLootBoxOpened()) return;
        mBox.OpenLootBox();
        mMiniMapiCon.Enabled = false;
        DisableZone();
    }

    public override bool CheckConditions(Collider collider)
    {
        if (isOpened || Clock.Now < mNextAsk || !Game.GameData.State.IsMatchRunning() || PowerUpSlotSystem.PickRules.TakerOf(collider.Node) is not { } controls) return false;
        lootBoxOpenerActor = controls.Player;
        return true;
    }

    /// <summary>Nobody is kept as being inside: if the room saw him farther away than he was, he opens it again.</summary>
    public override void TriggerEnter(Collider collider) => TriggerButtonAction();

    public override void TriggerButtonAction()
    {
        mNextAsk = Clock.Now + kAsksAgain;
        if (mHasOpenedHere) SendLootBoxOpenedAction();
        mHasOpenedHere = true;
        mBox.OpenLootBox();
    }

    public void SendLootBoxOpenedAction()
    {
        if (isOpened || lootBoxOpenerActor is not { } opener || opener.IsSpectator()) return;
        Game.SFS.SendOpenLootBoxAction(lootBoxId, Node.WorldPosition, (int)lootBoxType, opener.IsBot() ? opener.Id : null);
    }

    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
    }

    void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type == Types.OPENED_LOOT_BOXES) CheckIfLootBoxIsOpened();
    }
}
