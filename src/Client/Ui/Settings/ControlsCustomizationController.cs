/*
 * Lets the player drag and resize copies of the match controls, which share their stored
 * placements with the real ones through their Ids. Pressing a widget chooses it and binds the size
 * slider to it, and dropping it triggers the overlap check. The widgets do the storing; this
 * screen coordinates them and shows a fading status message.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Where every control of the match stands, and how big it is, is the player's own affair.</summary>
public sealed class ControlsCustomizationController : PopUp
{
    const float kFadeTime = 7;

    [Field] List<ControlsWidget> ControlsWidgets = [];
    [Field] List<ControlsWidget> mOfRoyale = [];
    [Field] ControlsWidget mPowerUp = null!;
    [Field] Button m_back = null!;
    [Field] Button m_Reset = null!;
    [Field] Button m_Save = null!;
    [Field] Label statusTxt = null!;
    [Field] Slider WidgetSizeSlider = null!;

    static readonly Color sGood = new(0.55f, 0.88f, 0.31f), sBad = new(1, 0.35f, 0.5f);

    ControlsWidget? mChosen;
    Tween? mFading;

    public override void OnSetup()
    {
        m_back.Tapped += OnBackBtnTap;
        m_Reset.Tapped += OnReset;
        m_Save.Tapped += OnSave;
        WidgetSizeSlider.Changed += size => mChosen?.OnScalingWidget(size);
        foreach (var widget in ControlsWidgets) (widget.Taken, widget.Dropped) = (Choose, ValidateOverlapping);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Init();
    }

    /// <summary>
    /// Match controls read the storage only in Init, so without this they would keep their old
    /// places until they are next enabled.
    /// </summary>
    public override void OnPop()
    {
        // the controls of a match that goes on behind it
        foreach (var widget in Scenes.FindAll<ControlsWidget>()) widget.Init();
        PopFinished();
    }

    public void Init()
    {
        bool isRoyale = UIManager.Instance.GetScreen(ScreenId.HomeScreenId) == null && GameManager.GetInstance().IsBRGameMode();
        foreach (var widget in mOfRoyale) widget.Node.Active = isRoyale;
        mPowerUp.Node.Active = !isRoyale;
        statusTxt.Text = "";
        // Gives the slider a target from the start. The list must have at least one widget.
        Choose(ControlsWidgets[0]);
    }

    public void OnReset()
    {
        foreach (var widget in ControlsWidgets) widget.Reset();
        // Choosing the widget again moves the slider to the restored scale.
        if (mChosen != null) Choose(mChosen);
        Say("RESET COMPLETE", sGood);
    }

    public void OnSave()
    {
        foreach (var widget in ControlsWidgets) widget.Save();
        Say("SAVED", sGood);
    }

    /// <summary>Two controls in one place could not both be pressed.</summary>
    public void ValidateOverlapping(ControlsWidget moved)
    {
        // Hidden controls of the other mode don't count. Widgets 100 and 60 wide overlap when
        // their centers are less than 80 apart.
        if (!ControlsWidgets.Exists(other => other != moved && other.IsShown && other.Overlaps(moved))) return;
        // The widget has stored its new place before this call, so the reset must overwrite the
        // storage too. It affects all widgets, and its message is replaced by the next one.
        OnReset();
        Say("CONTROLS RESET DUE TO OVERLAPPING!", sBad);
    }

    public void OnBackBtnTap() => UIManager.Instance.CloseScreen(ScreenId.CustomizeControlsScreen, false);

    void Choose(ControlsWidget widget)
    {
        mChosen = widget;
        foreach (var other in ControlsWidgets) other.Select(other == widget);
        (WidgetSizeSlider.Min, WidgetSizeSlider.Max) = (widget.MinSize, widget.MaxSize);
        // Raising Changed here would scale and store a widget that was merely selected.
        WidgetSizeSlider.SetSilently(widget.Scale);
    }

    void Say(string term, Color color)
    {
        // An earlier fade left running would clear the new text when it ended.
        mFading?.Stop();
        (statusTxt.Text, statusTxt.Color) = (ScriptLocalization.Get(term), color);
        mFading = statusTxt.FadeTo(0, kFadeTime).InAppTime().OnEnd(() => statusTxt.Text = "");
    }
}
