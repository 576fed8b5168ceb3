using Client;

namespace VelMora;

/// <summary>What a step of a guided tour lets the player see. Places are told from the middle of the window, or as shares of it.</summary>
public interface ITutorialView
{
    void Show();
    void Hide();
    bool IsShowing();

    /// <summary>Called with whether the step was skipped.</summary>
    void SetStepCompleteCallback(Action<bool> callback);
    void Reset(bool showBackgroundMask);
    void SetHighlightTarget(TutorialItem tutorialItem, HighlightItem highlightItem, TutorialPointerDetailsArgs pointerDetails);

    /// <summary>A tap on that control follows the link, if its frame has none of its own.</summary>
    void SetClickTarget(string itemId, string clickDeeplink);
    void ShowText(bool show);
    void SetText(string text);
    void SetTextBGColor(Color color);
    void SetTextFontColor(Color color);
    void ShowHand(bool show);
    void SetHandPositon(Vector2 position, float rotation, AnimType animType, bool isInViewport);
    void SetTextRect(Vector2 position, bool isInViewport);

    /// <summary>A tap beside what is shown ends the step.</summary>
    void SetCanSkipOnBG(bool canSkip);
}
