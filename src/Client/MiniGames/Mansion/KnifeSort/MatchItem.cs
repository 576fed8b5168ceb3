namespace QZ_MiniTasks.KnifeSort;

/// <summary>A loose item, or the place into which the player has to put it.</summary>
public sealed class MatchItem : DraggableItem
{
    const float kPlacedBaseScale = 0.8f;

    [Field] Image m_itemImage = null!;
    [Field] Image? m_BaseImgComp;
    [Field] Sprite? m_DragBaseImg, m_DropBaseImg;
    [Field] List<Sprite> m_draggableItems = [], m_fixedItems = [];

    /// <summary>Animation of an item that is in its place. A "{0}" in the name of its clip stands for the number of the item.</summary>
    [Field] Skeleton m_succesAnim = null!;
    [Field] string mSuccessClip = "knife_{0}";
    [Field] Vector2 mSuccessPlace;
    [Field] Sound m_itemPickUpClip = null!, m_itemPlaceClip = null!;
    [Field] float m_itemRotation = 10;
    [Field] Node m_tutorialPoint = null!;

    MatchItemGamePlayController mGame = null!;
    MatchItemType mItemType;
    bool mIsReturning, mIsRefused;

    public int mItemId { get; private set; }
    public bool IsFittedInPlaced { get; private set; }
    public Vector2 TutorialRefPoint => m_tutorialPoint.WorldPosition;

    protected override bool CanDrag => mItemType == MatchItemType.DraggableItem && !IsFittedInPlaced && !mIsReturning;
    float Tilt => mItemId % 2 == 0 ? m_itemRotation : -m_itemRotation;

    public void InitializeItem(MatchItemGamePlayController game, MatchItemType knifeType, int knifeId)
    {
        mGame = game;
        mItemType = knifeType;
        mItemId = knifeId;
        SetBaseImages();
        SetItemImage();
        if (knifeType == MatchItemType.DraggableItem) Node.Angle = Tilt;
    }

    void SetBaseImages() => m_BaseImgComp?.Sprite = mItemType == MatchItemType.FixedItem ? m_DropBaseImg : m_DragBaseImg;

    void SetItemImage()
    {
        var images = mItemType == MatchItemType.FixedItem ? m_fixedItems : m_draggableItems;
        m_itemImage.Sprite = images[mItemId];
    }

    protected override void OnDrop(Pointer p)
    {
        if (mItemType != MatchItemType.FixedItem) return;
        // The pointer may also hold an item that doesn't follow it, such as one that is on its way back.
        if (p.Dragged?.Get<MatchItem>() is not { isDragged: true } item) return;
        item.mIsRefused = item.mItemId != mItemId;
        if (item.mIsRefused) return;
        Sounds.PlayAudioClip(m_itemPlaceClip);
        item.Fit(Node);
        IsTouchable = false;
        mGame.CheckForTaskCompletion();
    }

    protected override void PickedUp()
    {
        mIsRefused = false;
        Sounds.PlayAudioClip(m_itemPickUpClip);
        Node.Angle = 0;
        mGame.StopTutorial();
    }

    protected override void Released(Pointer p)
    {
        // The place below has received the drop first, and has accepted the item if it belongs there.
        if (IsFittedInPlaced) return;
        Host.PlayWrongInputSoundClip();
        mIsReturning = true;
        GoBack().OnEnd(() =>
        {
            mIsReturning = false;
            Node.Angle = Tilt;
            if (mIsRefused) mGame.ShowInputFeedback(isPositive: false, Node);
        });
    }

    void Fit(Node slot)
    {
        IsFittedInPlaced = true;
        Node.SetParent(slot);
        Node.Position = default;
        SetSpineAnim();
    }

    void SetSpineAnim()
    {
        // Only cookies have a base image. For a knife, the animation replaces the item's image. For a cookie, the animation only adds the lid of the tin.
        if (m_BaseImgComp is null) m_itemImage.Node.Active = false;
        else m_BaseImgComp.Node.Scale = new Vector2(kPlacedBaseScale);
        m_succesAnim.Node.Position = mSuccessPlace;
        m_succesAnim.Node.Active = true;
        m_succesAnim.Play(track: 0, mSuccessClip.Replace("{0}", $"{mItemId + 1}"), loop: false);
    }
}
