namespace QZ_MiniTasks.GhostBribe;

/// <summary>A coin or marble.</summary>
public sealed class CounterItem : DraggableItem
{
    const float kFlies = 0.5f;

    [Field] Image m_itemImage = null!;
    [Field] Sound m_itemPickUpClip = null!, m_itemPlaceClip = null!;

    ItemCounterGameController mGame = null!;
    ItemCounterSinkArea? mCoinSource;
    Vector2 mInitialPositionInSourcePile;

    public int ItemValue { get; private set; }
    public ItemType mItemType { get; private set; }

    public void InitializeCoin(ItemCounterGameController game, CounterItemDetail detail)
    {
        mGame = game;
        m_itemImage.Sprite = detail.ItemSprite;
        (ItemValue, mItemType) = (detail.ItemValue, detail.ItemType);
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
            CheckAndUpdateSinkValues(null);
            Node.MoveTo(mInitialPositionInSourcePile.X, mInitialPositionInSourcePile.Y, kFlies);
        }
        else if (target != mCoinSource && target.Takes(mItemType))
        {
            CheckAndUpdateSinkValues(target);
            target.DropItemAtPreDefienedLocation(Node);
        }
        else
        {
            // its own bag, or one that does not want it
            GoBack().OnEnd(() => mCoinSource?.DropItemAtPreDefienedLocation(Node));
        }
    }

    /// <summary>Out of one bag and into another, or back onto the pile.</summary>
    void CheckAndUpdateSinkValues(ItemCounterSinkArea? dropLocation)
    {
        mCoinSource?.UpdatedSinkValue(ItemValue, false);
        mCoinSource = dropLocation;
        dropLocation?.UpdatedSinkValue(ItemValue, true);
        // not before: a coin between two bags may leave both of them content
        mGame.CheckForTaskFinish();
    }
}
