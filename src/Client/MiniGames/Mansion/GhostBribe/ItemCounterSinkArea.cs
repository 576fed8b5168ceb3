/*
 * Keeps the amount still missing from one bag. The game controller sets it when the game opens,
 * CounterItem changes it as items come and go, and the controller ends the game when it is 0 in
 * all bags. Counting an item and moving it into a slot are separate calls. A hint starts after a
 * delay, and ends when the player picks up an item.
 */
namespace QZ_MiniTasks.GhostBribe;

/// <summary>
/// A bag or jar that the player must fill with exactly the required amount. Its border shows whether it holds too little, enough or too much.
/// </summary>
public sealed class ItemCounterSinkArea : Component
{
    const float kBorderTintTime = 0.5f, kPulseTime = 1, kHintMoveTime = 2;

    [Field] Label mRequiredCoinText = null!;
    [Field] ItemType m_acceptableItemType;
    [Field] Color mDefaultColor, mCoinPlacedColor, mCoinExccessColor, mExactCoinColor;
    [Field] Image mBorderImage = null!;
    [Field] Skeleton m_feedbackAnimator = null!;
    [Field] List<Node> m_sinkItemHolder = [];
    [Field] Node? mDummyCoin;
    [Field] float kHighLightWaitTime = 5;

    Vector2 mDummyCoinInitialPos;
    Routine? mHint;

    /// <summary>Amount that is still missing. Negative if the bag holds too much.</summary>
    public int mRequiredItemCount { get; private set; }

    protected override void OnCreated()
    {
        if (mDummyCoin is not null) mDummyCoinInitialPos = mDummyCoin.Position;
    }

    protected override void OnDisabled()
    {
        StopTextOutlineHighLight();
        // Items in the slots are no longer children of the pile, so the controller's clean-up of
        // the pile doesn't reach them.
        foreach (var slot in m_sinkItemHolder)
            foreach (var coin in slot.Children) coin.Destroy();
    }

    /// <summary>
    /// CounterItem asks this only if items can't be placed anywhere; otherwise an item of another
    /// kind counts too.
    /// </summary>
    public bool Takes(ItemType type) => type == m_acceptableItemType;

    public void InitializeCoinSinkArea(int amount)
    {
        mRequiredItemCount = amount;
        mRequiredCoinText.Text = $"{amount}";
        mBorderImage.Color = mDefaultColor;
        mHint = this.After(kHighLightWaitTime, ShowTextOutlineHighLight);
    }

    public void UpdatedSinkValue(int coinValue, bool isCoinAdded)
    {
        // With 9 required, an item worth 5 leaves 4, a second one leaves -1, and taking one out
        // again gives 4.
        mRequiredItemCount += isCoinAdded ? -coinValue : coinValue;
        if (isCoinAdded) m_feedbackAnimator.Play(track: 0, "bag", loop: false);
        // The exact and excess colours stay on the border, while the colour for too little fades
        // back to the default.
        if (mRequiredItemCount == 0) ShowBorderAnim(mExactCoinColor, mExactCoinColor);
        else if (mRequiredItemCount < 0) ShowBorderAnim(mCoinExccessColor, mCoinExccessColor);
        else ShowBorderAnim(mCoinPlacedColor, mDefaultColor);
    }

    public void DropItemAtPreDefienedLocation(Node item)
    {
        // If no slot is empty, the item keeps its parent and position. Its value counts all the
        // same, as CounterItem reports that separately.
        if (m_sinkItemHolder.Find(slot => slot.Children.Length == 0) is not { } free) return;
        item.SetParent(free);
        item.Position = default;
    }

    /// <summary>Ends the hint for players who hesitate.</summary>
    public void StopTextOutlineHighLight()
    {
        Stop(mHint);
        Tween.StopAll(mRequiredCoinText.Node);
        // The pulse can be stopped at any size between 1 and 1.25.
        mRequiredCoinText.Node.Scale = Vector2.One;
        if (mDummyCoin is null) return;
        Tween.StopAll(mDummyCoin);
        mDummyCoin.Active = false;
    }

    void ShowBorderAnim(Color toColor, Color endColor)
    {
        // The two tints take a second together, so those for the previous item may still be
        // running and would compete for the border.
        Tween.StopAll(mBorderImage.Node);
        Tween.Row(mBorderImage.TintTo(toColor, kBorderTintTime), mBorderImage.TintTo(endColor, kBorderTintTime));
    }

    void ShowTextOutlineHighLight()
    {
        mRequiredCoinText.Node.ScaleTo(1.25f, 1.25f, kPulseTime).Loop(times: -1, LoopKind.Back);
        if (mDummyCoin is null) return;
        // The flight may have been stopped halfway, so it has to begin from the stored position.
        mDummyCoin.Position = mDummyCoinInitialPos;
        mDummyCoin.Active = true;
        var to = mBorderImage.Node.WorldPosition;
        mDummyCoin.FlyTo(to.X, to.Y, kHintMoveTime).Loop(times: -1);
    }
}
