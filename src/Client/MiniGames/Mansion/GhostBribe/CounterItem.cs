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
        var target = mGame.SinkAt(p.Position);
        if (target is null)
        {
            Leave();
            Node.MoveTo(mInitialPositionInSourcePile.X, mInitialPositionInSourcePile.Y, kFlies);
        }
        else if (target != mCoinSource && target.Takes(mItemType))
        {
            Leave();
            mCoinSource = target;
            target.UpdatedSinkValue(ItemValue, true);
            target.DropItemAtPreDefienedLocation(Node);
        }
        else
        {
            // its own bag, or one that does not want it
            GoBack().OnEnd(() => mCoinSource?.DropItemAtPreDefienedLocation(Node));
        }
    }

    void Leave()
    {
        mCoinSource?.UpdatedSinkValue(ItemValue, false);
        mCoinSource = null;
    }
}
