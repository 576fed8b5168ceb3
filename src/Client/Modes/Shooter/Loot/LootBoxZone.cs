using Protocol.Rooms;

namespace Client;

/// <summary>A box full of gifts: who of mine comes close opens it.</summary>
public sealed class LootBoxZone : ButtonZone
{
    static readonly string[] sPictures = ["loot_bronze", "loot_silver", "loot_gold"];

    [Field] Image mPicture = null!;
    [Field] Collider mSolid = null!;
    [Field] Feedbacks? mOpens;

    Actor? lootBoxOpenerActor;
    bool mWasAsked;

    public string lootBoxId { get; private set; } = "";
    public LootBoxTier lootBoxType { get; private set; }
    public bool isOpened { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    public void Initialise(string id, LootBoxTier tier)
    {
        (lootBoxId, lootBoxType) = (id, tier);
        (Automatic, Needs) = (true, ZoneUser.Character);
        mPicture.Sprite = Content.Get<Sprite>($"common/{sPictures[(int)tier]}");
        CheckIfLootBoxIsOpened();
    }

    public void CheckIfLootBoxIsOpened()
    {
        if (isOpened || Game.GameData.State.GetOpenedLootBoxes()?.ids.Contains(lootBoxId) != true) return;
        isOpened = true;
        mPicture.Sprite = Content.Get<Sprite>($"common/{sPictures[(int)lootBoxType]}_open");
        mPicture.Node.Punch(new(0.2f, 0.2f), 0.4f);
        if (mOpens.IsAlive()) mOpens.Play(Node.WorldPosition + new Vector2(0, 0.8f));
        mSolid.Enabled = false;
        DisableZone();
    }

    public override bool CheckConditions(Collider collider)
    {
        if (isOpened || mWasAsked || collider.Node.Get<PWInputController>() is not { } controls) return false;
        if (Game.GameData.State.GetActorPlayer(controls.playerID) is not { } player || !(player.IsMe() || player.IsMyBot())) return false;
        if (controls.Character.Condition != CharacterCondition.Normal || !Game.GameData.State.IsMatchRunning()) return false;
        lootBoxOpenerActor = player;
        return true;
    }

    public override void TriggerButtonAction()
    {
        if (lootBoxOpenerActor is not { } opener) return;
        mWasAsked = true;
        // the room may have seen him farther away than he is
        Schedule(() => mWasAsked = false, 1);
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
