using QZ_MiniTasks;

namespace Client;

/// <summary>Shows a heap of gold or gems that is the player's; at his tap it flies into his purse.</summary>
public sealed class StorePurchaseSuccessDialog : PopUp
{
    const float kShortest = 0.6f, kLongest = 1, kStays = 1.1f;

    [Field] Label m_messageTxt = null!;
    [Field] Button m_btn = null!;
    [Field] Image mHeap = null!;
    /// <summary>Its pieces fly.</summary>
    [Field] Node m_collectGoldMove = null!;
    [Field] StoreHUDUI mPurse = null!;

    string mItemType = "";
    Action? OnSuccessBtnPressed;
    bool shouldAnimateCurrency, mIsTaken;
    int mQuantity;

    /// <param name="endPoint">Where the heap flies to.</param>
    /// <param name="quantity">What the wallet has already, and the purse only when the heap has landed there.</param>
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
        shouldAnimateCurrency = (!data.TryGet("anim", out bool flies) || flies) && mItemType is StoreItemType.Coins or StoreItemType.Gem;
        data.TryGet("qty", out mQuantity);
        if (shouldAnimateCurrency) mPurse.Expect(mItemType, mQuantity);
        mHeap.Sprite = Content.Get<Sprite>(mItemType is StoreItemType.Coins or StoreItemType.Gem ? mItemType + "_2" : "gift");
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.DogeReveal);
    }

    public override void OnPop() => PopFinished();

    void OnBtnClikced()
    {
        if (mIsTaken) return;
        (mIsTaken, m_btn.Interactable) = (true, false);
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        if (shouldAnimateCurrency) Fly();
        OnSuccessBtnPressed?.Invoke();
        Schedule(HidePopup, shouldAnimateCurrency ? kStays : 0);
    }

    void HidePopup() => UIManager.Instance.CloseScreen(id);

    /// <summary>The dialog has its own purse, since it darkens the one behind it.</summary>
    void Fly()
    {
        Schedule(() => mPurse.Land(mItemType, mQuantity), kShortest);
        m_collectGoldMove.Active = true;
        foreach (var piece in m_collectGoldMove.GetAllBelow<Image>()) piece.Sprite = Content.Get<Sprite>(mItemType);
        QZ_UtilityClass.ShowObjectCollectionAnim(m_collectGoldMove, mHeap.Node.WorldPosition, mPurse.GetHUDPositionFor(mItemType), kShortest, kLongest);
        mHeap.Node.ScaleTo(0, 0, kShortest).With(Ease.InBack);
    }
}
