/*
 * Builds a row of cards from a CardPopupArgs and reports the id of the selected one to the
 * caller's callback. Push stores the arguments under the key "data"; OnPush reads them back
 * through GetCards, which a subclass can override, and makes a card from a template for each
 * entry. The cards share one toggle group, which keeps the selection to a single card.
 */
namespace Client;

/// <summary>A popup with a row of cards, of which one can be selected.</summary>
public class CardSelectorPopup : LobbySidePopUp
{
    const float kCloseDelay = 0.2f;

    [Field] protected Template m_cardPrefab = null!;
    [Field] protected Node m_cardHolder = null!;
    [Field] protected Button m_closeButton = null!;
    [Field] protected ToggleGroup m_toggleGroup = null!;
    [Field] protected Label mTitle = null!;
    [Term] protected string mTitleTerm = "EVENTS";

    public static void Open(CardPopupArgs cards) => Push(ScreenId.CardSelectorPopupId, cards);

    public override void OnSetup()
    {
        m_closeButton.Tapped += Hide;
        mTitle.Term = mTitleTerm;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Show();
        InitaiizePopup(GetCards(data));
    }

    protected static void Push(PopUp.Id id, CardPopupArgs cards) => UIManager.Instance.QueuePush(id, new() { ["data"] = cards });

    protected virtual CardPopupArgs GetCards(Data data) => data.Get<CardPopupArgs>("data");

    void InitaiizePopup(CardPopupArgs args)
    {
        // Removes the cards of an earlier push, which would otherwise stay in the row beside the
        // new ones.
        foreach (var old in m_cardHolder.Children) old.Destroy();
        m_toggleGroup.AllowNone = args.allowSwitchOff;
        foreach (var card in args.cardViewList ?? [])
        {
            bool isSelected = IsSelected(card);
            var template = args.cardPrefab ?? m_cardPrefab;
            template.Make(m_cardHolder).Get<CardWithIQLockingView>()!.InitializeCard(card with
            {
                isSelected = isSelected,
                toggleGroup = m_toggleGroup,
                onCardClick = OnCardClicked,
            });
        }

        bool IsSelected(CardViewArgs card)
        {
            // The check needs a number, so an id such as "abc" falls back to the card's own flag.
            if (args.isCardSelected is { } check && int.TryParse(card.id, out int number)) return check(number);
            return card.isSelected;
        }

        void OnCardClicked(string cardId)
        {
            // The delay of 0.2 seconds is as long as the stamp animation of the selected card,
            // which can therefore play before the popup hides.
            if (args.shouldCloseOnCardSelection) Schedule(Hide, kCloseDelay);
            args.onCardClicked?.Invoke(cardId);
        }
    }
}
