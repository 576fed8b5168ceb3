using System.Globalization;

namespace Client;

/// <summary>The ring that shows the progress of a reload, and the text below the character: a hint on how to shoot, or the word RELOADING.</summary>
sealed class ReloadDisplay(Image? ReloadFiller, Label? ReloadTxt)
{
    const string kReloading = "RELOADING";

    static readonly Color sReloadColor = new(0.97f, 0.19f, 0.35f);

    float waitTime, mLeft;
    int mShownSeconds = -1;
    bool coolingDown;

    public Label? Status { get; set; }
    /// <summary>True to show no hints about the controls here, because a tutorial explains them.</summary>
    public bool bSkip { get; set; }

    /// <summary>Shows a hint below the character. During a reload, the word RELOADING is shown instead.</summary>
    public void SetPlayerStatus(string term)
    {
        if (coolingDown) ShowStatus(kReloading, sReloadColor);
        else ShowStatus(bSkip ? "" : term, Color.White);
    }

    void ShowStatus(string term, Color color)
    {
        if (!Status.IsAlive()) return;
        Status.Term = term;
        Status.Color = color;
    }

    public void StartReloadTimer(float seconds)
    {
        coolingDown = true;
        waitTime = seconds;
        mLeft = seconds;
        mShownSeconds = -1;
        ShowStatus(kReloading, sReloadColor);
        Show(shown: true);
    }

    public void UpdateReloadTimer()
    {
        if (!coolingDown) return;
        mLeft -= Clock.Delta;
        if (mLeft <= 0)
        {
            StopReloadTimer();
            return;
        }
        if (ReloadFiller is not null) ReloadFiller.Fill = mLeft / waitTime;
        if (ReloadTxt is null || (int)mLeft == mShownSeconds) return;
        mShownSeconds = (int)mLeft;
        ReloadTxt.Text = string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("{0} Sec"), mShownSeconds);
    }

    public void StopReloadTimer()
    {
        coolingDown = false;
        SetPlayerStatus("");
        Show(shown: false);
    }

    void Show(bool shown)
    {
        if (ReloadFiller is not null) ReloadFiller.Node.Active = shown;
        if (ReloadTxt is not null) ReloadTxt.Node.Active = shown;
    }
}
