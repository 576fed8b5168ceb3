using QZ_MiniTasks;

namespace Client;

/// <summary>Shows what the player has received. Gold and gems fly into the currency display when they are collected.</summary>
public sealed class StorePurchaseSuccessDialog : PopUp
{
    const float kMinFlyTime = 0.6f, kMaxFlyTime = 1, kCloseDelay = 1.1f;

    [Field] Label m_messageTxt = null!;
    [Field] Button m_btn = null!;
    [Field] Image mHeap = null!;

    /// <summary>Parent of the icons that fly into the currency display.</summary>
    [Field] Node m_collectGoldMove = null!;
    [Field] StoreHUDUI mPurse = null!;

    string mItemType = "";
    Action? OnSuccessBtnPressed;
    bool shouldAnimateCurrency, mIsCollected;
    int mQuantity;

    /// <param name="endPoint">Unused: the icons fly to the currency display of this dialog.</param>
    /// <param name="quantity">The received amount. The wallet already contains it, but the currency display only adds it after the flight.</param>
    public static void Open(string message, string itemType, string btnText, Vector3 endPoint, Action onSuccessBtnPressed, bool shouldAnimate, int quantity) =>
        UIManager.Instance.QueuePush(ScreenId.StorePurchaseSuccessPopUpId, new()
        {
            ["msg"] = message,
            ["itm"] = itemType,
            ["txt"] = btnText,
            ["endPnt"] = endPoint,
            ["succs"] = onSuccessBtnPressed,
            ["anim"] = shouldAnimate,
            ["qty"] = quantity,
        });

    public override void OnSetup() => m_btn.Tapped += OnBtnClikced;

    public override void OnPush(Data data)
    {
        PushFinished();
        m_messageTxt.Text = data.Get<string>("msg")!;
        m_btn.Text = data.Get<string>("txt")!;
        mItemType = data.Get<string>("itm")!;
        data.TryGet("succs", out OnSuccessBtnPressed);
        bool isCurrency = mItemType is StoreItemType.Coins or StoreItemType.Gem;
        // Without this value, the icons fly.
        bool isAnimationOff = data.TryGet("anim", out bool animate) && !animate;
        shouldAnimateCurrency = isCurrency && !isAnimationOff;
        data.TryGet("qty", out mQuantity);
        if (shouldAnimateCurrency) mPurse.Expect(mItemType, mQuantity);
        // "gold_2" and "gem_2" show a heap.
        mHeap.Sprite = Content.Get<Sprite>(isCurrency ? mItemType + "_2" : "gift");
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.DogeReveal);
    }

    public override void OnPop() => PopFinished();

    void OnBtnClikced()
    {
        if (mIsCollected) return;
        mIsCollected = true;
        m_btn.Interactable = false;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        if (shouldAnimateCurrency) Fly();
        OnSuccessBtnPressed?.Invoke();
        Schedule(HidePopup, shouldAnimateCurrency ? kCloseDelay : 0);
    }

    void HidePopup() => UIManager.Instance.CloseScreen(id);

    /// <summary>Lets the icons fly into the dialog's own currency display, since the dialog darkens the one behind it.</summary>
    void Fly()
    {
        Schedule(() => mPurse.Land(mItemType, mQuantity), kMinFlyTime);
        m_collectGoldMove.Active = true;
        foreach (var piece in m_collectGoldMove.GetAllBelow<Image>()) piece.Sprite = Content.Get<Sprite>(mItemType);
        QZ_UtilityClass.ShowObjectCollectionAnim(m_collectGoldMove, mHeap.Node.WorldPosition, mPurse.GetHUDPositionFor(mItemType), kMinFlyTime, kMaxFlyTime);
        mHeap.Node.ScaleTo(0, 0, kMinFlyTime).With(Ease.InBack);
    }
}
