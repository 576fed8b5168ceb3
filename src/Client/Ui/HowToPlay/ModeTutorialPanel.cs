/*
 * Builds one card per rule of a page and can then fade the cards in one after another.
 * InitializeTutorialPanel has to run first, because it sets the page and the cards that the other
 * methods read. Cards made with isFTUEFlow start invisible, so that flow must also run
 * ShowCardsSequentially.
 */
using System.Collections;
using Tarsel.Analytics;

namespace Client;

/// <summary>A page of cards, one for each rule.</summary>
public sealed class ModeTutorialPanel : Component
{
    const float kCardInterval = 0.5f, kFadeTime = 1;

    [Field] Template m_normalTutorialCard = null!;
    [Field] Template m_ftueTutorialCard = null!;
    [Field] Node m_ParentElement = null!;
    [Field] GridLayout m_layoutGroup = null!;

    readonly List<QZ_TutorialCard> mCards = [];
    TutorialPage page = new();

    public void InitializeTutorialPanel(bool isFTUEFlow, TutorialPage pageDetails, Template? tutorialCardPrefab, int maxColumns)
    {
        foreach (var old in mCards) old.Node.Destroy();
        mCards.Clear();
        page = pageDetails;
        // With a maximum of 4, 2 rules give 2 columns, 6 give 4 and an empty page gives 1.
        // Math.Clamp throws if maxColumns is below 1.
        m_layoutGroup.Columns = Math.Clamp(page.PageDetails.Count, 1, maxColumns);
        var ownTemplate = isFTUEFlow ? m_ftueTutorialCard : m_normalTutorialCard;
        var template = tutorialCardPrefab ?? ownTemplate;
        foreach (var rule in page.PageDetails)
        {
            var card = template.Make(m_ParentElement).Get<QZ_TutorialCard>()!;
            if (isFTUEFlow)
                card.InitializeTutorialCard(rule.IsMainObjective, ScriptLocalization.Get("MAIN OBJECTIVE"), rule.TutorialBigIcon, rule.TutorialDescKey);
            else card.InitializeTutorialCard(rule.TutorialDescKey, rule.TutorialBigIcon, rule.TutorialSmallIcon, rule.TutorialBigIconUrl);
            mCards.Add(card);
        }
    }

    public IEnumerator ShowCardsSequentially(Action onCardsShown)
    {
        // An empty page has no last card to report the end, so the callback runs here.
        if (mCards.Count == 0) onCardsShown();
        for (var i = 0; i < mCards.Count; i++)
        {
            yield return Wait.Seconds(kCardInterval);
            if (i == 0) SendFTUEEvent();
            bool isLast = i == mCards.Count - 1;
            // With 3 cards, the last fade starts after about 1.5 seconds and calls back about a
            // second later.
            var onShown = isLast ? onCardsShown : null;
            mCards[i].ShowCardFadeInEffect(kFadeTime, onShown);
        }
    }

    public void SendFTUEEvent()
    {
        // These names are fixed, although the first one has no separator, as in "PUMBLERole_Tutorial_Screen".
        string suffix = page.IsFTUEPage ? "Role_Tutorial_Screen" : "_Tutorial_Screen";
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel(page.RoleKey + suffix);
    }
}
