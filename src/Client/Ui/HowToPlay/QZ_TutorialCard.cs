/*
 * Fills a card with a rule's text and images. The overload for the first match sets the objective
 * and then hands over to the general one. The big image is either the given sprite or, if there is
 * a URL, a download during which the loading indicator replaces it.
 */
namespace Client;

/// <summary>A card that shows a rule.</summary>
public sealed class QZ_TutorialCard : Component
{
    [Field] Image m_bigIcon = null!;
    [Field] Node m_loadingIndicator = null!;
    [Field] Node m_smallIconHolder = null!;
    [Field] Image m_smallIcon = null!;
    [Field] Label m_tutoDesc = null!;
    [Field] Node m_objbectiveTextHolder = null!;
    [Field] Label m_objbectiveText = null!;
    [Field] FadeGroup m_canvasGroup = null!;

    public void InitializeTutorialCard(string descKey, Sprite? bigTutoIcon, Sprite? smallTutoIcon, string iconUrl)
    {
        m_tutoDesc.Text = ScriptLocalization.Get(descKey);
        if (iconUrl == "") m_bigIcon.Sprite = bigTutoIcon;
        else DownloadGameIcon(iconUrl);
        m_smallIconHolder.Active = smallTutoIcon != null;
        m_smallIcon.Sprite = smallTutoIcon;
    }

    /// <summary>Fills a card for a player's first match. It is invisible until it is faded in.</summary>
    public void InitializeTutorialCard(bool isObjectiveCard, string objectiveTxt, Sprite? tutorialIcon, string descKey)
    {
        m_canvasGroup.Alpha = 0;
        m_objbectiveText.Text = objectiveTxt;
        m_objbectiveTextHolder.Active = isObjectiveCard;
        InitializeTutorialCard(descKey, tutorialIcon, smallTutoIcon: null, iconUrl: "");
    }

    /// <summary>
    /// The callback runs when the fade ends, not when it starts; ModeTutorialPanel passes null for
    /// all cards but the last.
    /// </summary>
    public void ShowCardFadeInEffect(float fadeInTime, Action? onCardShown) => m_canvasGroup.FadeTo(1, fadeInTime).OnEnd(() => onCardShown?.Invoke());

    public void DownloadGameIcon(string fileURL)
    {
        m_loadingIndicator.Active = true;
        m_bigIcon.Node.Active = false;
        IconManager.Instance.DownloadAndSetIconSprite(fileURL, m_bigIcon, isLoaded =>
        {
            // The download may end after a refilled panel has destroyed this card, so its nodes
            // must not be touched then.
            if (!this.IsAlive()) return;
            m_loadingIndicator.Active = false;
            m_bigIcon.Node.Active = isLoaded;
        });
    }
}
