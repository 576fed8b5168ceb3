/*
 * Fills one entry of the rules list that EventTutorialView builds, with a picture and a translated
 * message.
 */
using Client;

namespace Quorrels.UI.Screens;

/// <summary>One rule of an event.</summary>
public sealed class EventTutorialObject : Component
{
    [Field] Image tutorialItemBg = null!;
    [Field] Label tutorialMessage = null!;

    public void Init(GameEventTutorialData rule)
    {
        // A rule without an image shows only its text.
        tutorialItemBg.Node.Active = !string.IsNullOrEmpty(rule.Image);
        IconManager.Instance.DownloadAndSetIconSprite(rule.Image, tutorialItemBg);
        tutorialMessage.Text = ScriptLocalization.Get(rule.Message);
    }
}
