namespace Client;

/// <summary>Base class for panels outside the screen stack, such as the boot screen and the panel of the voice chat.</summary>
public abstract class QZAbstractGameScreen : Component
{
    const float kTutorialNoticeDelay = 0.2f;

    [Field] Label? m_screenHeadingTxt;
    [Field] ScreenType mScreenType;
    [Field] string mScreenId = "";
    bool mIsShowing;

    public ScreenType ScreenType => mScreenType;

    public virtual void Show(bool shouldShow, ScreenInputData? screenInputData) => Show(shouldShow);

    public virtual void Show(bool shouldShow)
    {
        if (shouldShow == mIsShowing) return;
        mIsShowing = shouldShow;
        Node.Active = shouldShow;
        if (shouldShow) Schedule(() => GameActionManager.UIActions.OnReadyToShowTutorial?.Invoke(mScreenId), kTutorialNoticeDelay);
    }

    public virtual void Hide()
    {
        if (!mIsShowing) return;
        CleanUp();
        mIsShowing = false;
        Node.Active = false;
    }

    /// <summary>Called by <see cref="Hide"/>, but not when <see cref="Show(bool)"/> hides the panel.</summary>
    public virtual void CleanUp() { }

    public void SetHeading(string txt)
    {
        if (m_screenHeadingTxt != null) m_screenHeadingTxt.Text = txt;
    }
}
