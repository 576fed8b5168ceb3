using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>A loot box with power-ups. It opens when a character comes close.</summary>
public sealed class LootBoxZone : ButtonZone
{
    public enum LootBoxTier { BRONZE, SILVER, GOLD }

    const float kRetryDelay = 1;

    /// <summary>Gives the lid its tier, and the action that it calls when it has opened.</summary>
    [Field] Action<LootBoxTier, Action>? OnLootBoxInit;

    /// <summary>Opens the lid, if it isn't open yet.</summary>
    [Field] Action? OnLootBoxOpen;
    [Field] MinimapSign mMiniMapiCon = null!;
    Actor? lootBoxOpenerActor;
    double mNextTry;
    bool mHasOpenedHere;

    [Field] public LootBoxTier lootBoxType { get; set; }
    public string lootBoxId { get; private set; } = "";
    public bool isOpened { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    public void Initialise(string lootBoxId)
    {
        this.lootBoxId = lootBoxId;
        Node.Get<CircleCollider>()!.Radius = (float)MatchRules.Of<RoyaleRules>().Loot.OpenDistance;
        OnLootBoxInit?.Invoke(lootBoxType, SendLootBoxOpenedAction);
        SetShowHideMiniMapiCon();
        CheckIfLootBoxIsOpened();
    }

    /// <summary>Whether the box is open in the room.</summary>
    public bool IsLootBoxOpened() => Game.GameData.State.GetOpenedLootBoxes()?.ids.Contains(lootBoxId) == true;

    /// <summary>Opens the box on the screen if it is open in the room.</summary>
    public void CheckIfLootBoxIsOpened()
    {
        if (isOpened) return;
        isOpened = IsLootBoxOpened();
        if (!isOpened) return;
        OpenLootBox();
        SetShowHideMiniMapiCon();
        DisableZone();
    }

    /// <summary>Shows the box on the maps until it is opened, if the mode permits that.</summary>
    public void SetShowHideMiniMapiCon() => mMiniMapiCon.Enabled = !isOpened && MinimapSign.AreWanted;

    public void OpenLootBox() => OnLootBoxOpen?.Invoke();

    public override bool CheckConditions(Collider collider)
    {
        if (isOpened || Clock.Now < mNextTry || !Game.GameData.State.IsMatchRunning()) return false;
        return PickRules.TakerOf(collider.Node) is not null && base.CheckConditions(collider);
    }

    /// <summary>Opens the box. Unlike the base class, doesn't remember who is inside, so the character can try again if the room refuses.</summary>
    public override void TriggerEnter(Collider collider)
    {
        // Needed for the request to the room, which has to say if a bot opens the box.
        lootBoxOpenerActor = PickRules.TakerOf(collider.Node)?.Player;
        TriggerButtonAction();
    }

    public override void TriggerButtonAction()
    {
        mNextTry = Clock.Now + kRetryDelay;
        // The first time, the request is sent when the lid has opened. If the room refuses, the lid stays open and only the request is repeated.
        if (mHasOpenedHere) SendLootBoxOpenedAction();
        else OpenLootBox();
        mHasOpenedHere = true;
    }

    public void SendLootBoxOpenedAction()
    {
        if (isOpened || lootBoxOpenerActor is not { } opener || opener.IsSpectator()) return;
        Game.SFS.SendOpenLootBoxAction(lootBoxId, Node.WorldPosition, (int)lootBoxType, actorId: opener.IsBot() ? opener.Id : null);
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
