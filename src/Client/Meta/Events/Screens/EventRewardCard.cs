/*
 * Shows one reward of an event: its name, avatar, required wins, lock icons, share of the progress
 * bar, and a button to buy or equip it. InitializeEventRewardCard fills the card and keeps the
 * item, which the button's handlers read later. While the card is enabled, a change of the
 * player's avatar refreshes the button alone; icons and bar stay as they were until the next
 * initialization.
 */
using System.Globalization;
using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Card of an item that an event unlocks, with its part of the progress bar that runs through all cards.</summary>
public sealed class EventRewardCard : BaseCellView
{
    const float kMiddle = 0.5f;

    [Field] Label m_rewardName = null!;
    [Field] AvatarHolderWithBase mHolder = null!;
    [Field] Label m_unlockLvlTxt = null!;
    [Field] Node m_lockStateFiller = null!;
    [Field] Node m_unlockedStateFiller = null!;
    [Field] Node m_unlockedIcon = null!;
    [Field] Node m_lockedIcon = null!;
    [Field] Button m_purchaseBtn = null!;

    /// <summary>
    /// Null until the card is first initialized. The avatar event can arrive earlier, so the
    /// handlers check for it.
    /// </summary>
    GameElement? mItem;

    protected override void OnCreated() =>
        m_purchaseBtn.WhenPressed(AudioClipHandler.ClickPositive, OnPurchaseBtnClicked);

    protected override void OnEnabled() => QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += SetAtionButtonState;
    protected override void OnDisabled() => QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= SetAtionButtonState;

    public void InitializeEventRewardCard(GameElement item, int unlockGameCount, bool isFirstCard, bool isLastCard, bool isUnlocked, bool isNextUnlocked)
    {
        mItem = item;
        m_rewardName.Text = ScriptLocalization.Get(item.Name).ToUpperInvariant();
        mHolder.InitializeAvatarWithBase(Store.GetStoreItemById(item.Id), loop: false);
        m_unlockLvlTxt.Text = string.Format(CultureInfo.InvariantCulture, WIN_SQUID_COUNT, unlockGameCount);
        m_unlockedIcon.Active = isUnlocked;
        m_lockedIcon.Active = !isUnlocked;
        // The parts of all cards form one bar, from the middle of the first card to the middle of the last.
        float start = isFirstCard ? kMiddle : 0;
        Span(m_lockStateFiller, start, isLastCard ? kMiddle : 1);
        // Reaches the right edge only if the next card continues the bar; otherwise it stops at
        // this card's middle.
        float unlockedEnd = isNextUnlocked ? 1 : kMiddle;
        // A locked card gets a span from start to start, which hides the piece. So does an
        // unlocked first card before a locked one: 0.5 to 0.5.
        Span(m_unlockedStateFiller, start, isUnlocked ? unlockedEnd : start);
        SetAtionButtonState();
    }

    /// <summary>Stretches a part of the bar between two shares of the card's width, from 0 to 1. Hides it if both are the same.</summary>
    static void Span(Node piece, float from, float to)
    {
        piece.Active = to > from;
        var rect = piece.Rect!;
        // Only the horizontal anchors move; the vertical ones keep their values.
        rect.AnchorMin = new(from, rect.AnchorMin.Y);
        rect.AnchorMax = new(to, rect.AnchorMax.Y);
    }

    void SetAtionButtonState()
    {
        if (mItem is not { } element) return;
        bool isUnlocked = GameManager.GetInstance().IsItemUnlocked(element.Id), isOwned = GameManager.GetInstance().IsItemOwned(element.Id);
        bool isWorn = isOwned && Wearing.IsEquipped(element) == true;
        // An owned item keeps its button even if the event hasn't unlocked it, so that it can
        // still be equipped.
        m_purchaseBtn.Node.Active = isUnlocked || isOwned;
        string equipText = isWorn ? EQUIPPED : EQUIP_THIS;
        SetPurchaseBtnState(isOwned ? equipText : PURCHASE, canInteract: !isWorn);
    }

    void SetPurchaseBtnState(string text, bool canInteract)
    {
        m_purchaseBtn.Text = text.ToUpperInvariant();
        m_purchaseBtn.Interactable = canInteract;
    }

    void OnPurchaseBtnClicked()
    {
        if (mItem is not { } element) return;
        // Ownership is looked up again at the tap, as it may have changed since the button's text
        // was set.
        if (!GameManager.GetInstance().IsItemOwned(element.Id))
        {
            QZUIManager.Instance.GoToStore(element.Type, element.Id, dailyLoginCustimzationDeeplink: false);
            return;
        }
        Wearing.PutOn(element, isWorn =>
        {
            if (!isWorn) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            // Raised after a failure too. This card refreshes its button through the event, as do
            // the other enabled cards, so the item worn before can be equipped again.
            QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        });
    }
}
