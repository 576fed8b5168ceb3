namespace QZ_MiniTasks.GhostBribe;

/// <summary>A coin, marble or other item that the player drags from a pile into a bag or jar.</summary>
public sealed class CounterItem : DraggableItem
{
    const float kReturnTime = 0.5f;

    [Field] Image m_itemImage = null!;
    [Field] Sound m_itemPickUpClip = null!, m_itemPlaceClip = null!;

    ItemCounterGameController mGame = null!;

    /// <summary>The bag or jar that holds the item; null if none does.</summary>
    ItemCounterSinkArea? mCoinSource;

    Vector2 mInitialPositionInSourcePile;

    public int ItemValue { get; private set; }
    public ItemType mItemType { get; private set; }

    public void InitializeCoin(ItemCounterGameController game, CounterItemDetail detail)
    {
        mGame = game;
        m_itemImage.Sprite = detail.ItemSprite;
        ItemValue = detail.ItemValue;
        mItemType = detail.ItemType;
        mInitialPositionInSourcePile = Node.Position;
    }

    protected override void PickedUp()
    {
        Sounds.PlayAudioClip(m_itemPickUpClip);
        mGame.StopTextOutlineHighLight();
        if (mCoinSource is null) return;
        Node.SetParent(mGame.Pile, stay: true);
        Node.Scale = Vector2.One;
    }

    protected override void Released(Pointer p)
    {
        Sounds.PlayAudioClip(m_itemPlaceClip);
        var target = mGame.GetSinkArea(p.Position);
        if (mGame.CanBePlacedAnywhere)
        {
            if (target != mCoinSource) CheckAndUpdateSinkValues(target);
        }
        else if (target is null)
        {
            CheckAndUpdateSinkValues(dropLocation: null);
            Node.MoveTo(mInitialPositionInSourcePile.X, mInitialPositionInSourcePile.Y, kReturnTime);
        }
        else if (target != mCoinSource && target.Takes(mItemType))
        {
            CheckAndUpdateSinkValues(target);
            target.DropItemAtPreDefienedLocation(Node);
        }
        else
        {
            // Dropped on the bag that the item came from, or on one that doesn't take it.
            GoBack().OnEnd(() => mCoinSource?.DropItemAtPreDefienedLocation(Node));
        }
    }

    /// <summary>Moves the item's value from its old bag to the new one, if any. Ends the mini-game if both bags now hold the right amount.</summary>
    void CheckAndUpdateSinkValues(ItemCounterSinkArea? dropLocation)
    {
        mCoinSource?.UpdatedSinkValue(ItemValue, isCoinAdded: false);
        mCoinSource = dropLocation;
        dropLocation?.UpdatedSinkValue(ItemValue, isCoinAdded: true);
        // Checked only after both changes: in between, both bags might hold the right amount.
        mGame.CheckForTaskFinish();
    }
}
