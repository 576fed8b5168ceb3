namespace Client;

/// <summary>How a box looks and opens.</summary>
public sealed class LootBox : Component
{
    const float kRattles = 0.3f;

    static readonly string[] sPictures = ["loot_bronze", "loot_silver", "loot_gold"];

    [Field] Image mPicture = null!;
    [Field] Collider mSolid = null!;
    [Field] Feedbacks mOpens = null!;
    LootBoxTier mTier;
    Action? openedAction;
    bool mIsOpen;

    public void Initialise(LootBoxTier tier, Action opened)
    {
        (mTier, openedAction) = (tier, opened);
        mPicture.Sprite = Content.Get<Sprite>($"common/{sPictures[(int)tier]}");
    }

    public void OpenLootBox()
    {
        if (mIsOpen) return;
        mIsOpen = true;
        mPicture.Node.Punch(new(0.25f, -0.2f), kRattles);
        Schedule(Opened, kRattles);
    }

    public void Opened()
    {
        mPicture.Sprite = Content.Get<Sprite>($"common/{sPictures[(int)mTier]}_open");
        mOpens.Play(Node.WorldPosition + new Vector2(0, 0.8f));
        openedAction?.Invoke();
        mSolid.Enabled = false;
    }
}
