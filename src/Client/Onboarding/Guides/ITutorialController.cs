namespace VelMora;

/// <summary>Whom a guided tour tells how far it is, and where it finds what it shows.</summary>
public interface ITutorialController
{
    ITutorialView tutorialView { get; }
    void OnTutorialStart(string tutorialId);
    void OnTutorialComplete(string tutorialId);

    /// <summary>Null while that control is not to be seen.</summary>
    TutorialItem? GetTutorialItemWithId(string itemId, string screenId);
    void OnTutorialStepComplete(string tutorialId);
}
