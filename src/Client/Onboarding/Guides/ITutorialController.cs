namespace VelMora;

/// <summary>Receives the progress of a guided tour, and finds the controls that it highlights.</summary>
public interface ITutorialController
{
    ITutorialView tutorialView { get; }
    void OnTutorialStart(string tutorialId);
    void OnTutorialComplete(string tutorialId);

    /// <summary>Returns a control by its id and screen, or null while it isn't visible.</summary>
    TutorialItem? GetTutorialItemWithId(string itemId, string screenId);
    void OnTutorialStepComplete(string tutorialId);
}
