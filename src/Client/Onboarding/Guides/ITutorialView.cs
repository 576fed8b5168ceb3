using Client;

namespace VelMora;

/// <summary>
/// Shows the steps of a guided tour. Positions are in canvas units from the centre of the window. If isInViewport is true, they are shares of the window's
/// size from its lower left corner.
/// </summary>
public interface ITutorialView
{
    void Show();
    void Hide();
    bool IsShowing();

    /// <summary>Sets what is called at the end of the step, with true if the player has skipped it.</summary>
    void SetStepCompleteCallback(Action<bool> callback);
    void Reset(bool showBackgroundMask);
    void SetHighlightTarget(TutorialItem tutorialItem, HighlightItem highlightItem, TutorialPointerDetailsArgs pointerDetails);

    /// <summary>
    /// Sets the link that is opened when the player taps the control with this id. If the control's highlight has its own link, that one is used.
    /// </summary>
    void SetClickTarget(string itemId, string clickDeeplink);
    void ShowText(bool show);
    void SetText(string text);
    void SetTextBGColor(Color color);
    void SetTextFontColor(Color color);
    void ShowHand(bool show);
    void SetHandPositon(Vector2 position, float rotation, AnimType animType, bool isInViewport);
    void SetTextRect(Vector2 position, bool isInViewport);

    /// <summary>Sets whether a tap beside the highlighted controls skips the step.</summary>
    void SetCanSkipOnBG(bool canSkip);
}
