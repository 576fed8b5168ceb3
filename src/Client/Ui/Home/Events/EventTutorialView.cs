/*
 * Init fills the panel from an event's rules and shows it, and the close button merely hides it.
 * The same panel can therefore be filled again, so Init first clears the old entries.
 */
using Client;

namespace Quorrels.UI.Screens;

/// <summary>Shows the rules of an event.</summary>
public sealed class EventTutorialView : Component
{
    [Field] Image tutorialBackGround = null!;
    [Field] Label tutorialTitle = null!;
    [Field] Template tutorialObject = null!;
    [Field] Node tutorialLayout = null!;
    [Field] Button tutorialCloseButton = null!;

    protected override void OnCreated() => tutorialCloseButton.Tapped += OnTutorialCloseTapped;

    public void OnTutorialCloseTapped() => Node.Active = false;

    public void Init(GameEventEntryDetail current)
    {
        // An event without rules leaves the panel as it was, hidden or not.
        if (current.eventCustomData?.GameEventTutorial is not { } rules) return;
        Node.Active = true;
        tutorialTitle.Text = rules.Title ?? "";
        IconManager.Instance.DownloadAndSetIconSprite(current.eventCustomData.eventTileBgImg, tutorialBackGround);
        // Loops over a copy, because destroying a node can change the list of children during the
        // loop.
        foreach (var old in tutorialLayout.Children.ToArray()) old.Destroy();
        foreach (var rule in rules.Tutorial ?? []) tutorialObject.Make(tutorialLayout).Get<EventTutorialObject>()!.Init(rule);
    }
}
