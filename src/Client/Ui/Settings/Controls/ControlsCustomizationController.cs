using QZ_MiniTasks;

namespace Client;

/// <summary>Screen on which the player can move and resize the controls of the match.</summary>
public sealed class ControlsCustomizationController : PopUp
{
    public const string BUTTON_SHOOT = "j_sh", BUTTON_POWERUP = "j_p", DISPLAY_AMMO = "j_am",
        BUTTON_SPEED = "j_sp", BUTTON_HEALTH = "j_hl", BUTTON_NADE = "j_g";

    /// <summary>Key in the local storage, set once placements that were saved for an earlier layout of the controls have been reset.</summary>
    const string CONTROL_SETTINGS_OVERRIDE_KEY = "cntrl_override";
    const float kFadeTime = 7;

    [Field] List<ControlsWidget> ControlsWidgets = [];
    [Field] Button m_back = null!;
    [Field] Button m_Reset = null!;
    [Field] Button m_Save = null!;
    [Field] Label statusTxt = null!;
    [Field] Slider WidgetSizeSlider = null!;
    [Field] bool shouldOverrideControlSettingsData = true;

    static readonly Color sSuccessColor = new(0.55f, 0.88f, 0.31f), sErrorColor = new(1, 0.35f, 0.5f);

    ControlsWidget? mChosen;
    Tween? mFading;

    public override void OnSetup()
    {
        m_back.Tapped += OnBackBtnTap;
        m_Reset.Tapped += OnReset;
        m_Save.Tapped += OnSave;
        WidgetSizeSlider.Changed += size => mChosen?.OnScalingWidget(size);
        foreach (var widget in ControlsWidgets)
        {
            widget.OnSelection = Choose;
            widget.CallBack = ValidateOverlapping;
        }
        if (!shouldOverrideControlSettingsData || LocalStorage.Instance.HasKey(CONTROL_SETTINGS_OVERRIDE_KEY)) return;
        foreach (var widget in ControlsWidgets) widget.Reset();
        LocalStorage.Instance.SetBool(CONTROL_SETTINGS_OVERRIDE_KEY, true);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Init();
    }

    public override void OnPop()
    {
        RefreshAllControlWidgets();
        PopFinished();
    }

    /// <summary>Applies the saved placements to all controls, including those of a match that runs behind the screen.</summary>
    public static void RefreshAllControlWidgets()
    {
        foreach (var widget in Scenes.FindAll<ControlsWidget>()) widget.Init();
    }

    public void Init()
    {
        bool hasPowerUpSlots = !UIManager.Instance.IsOpen(ScreenId.HomeScreenId) && MatchFamilies.Current is { HasPowerUpSlots: true };
        foreach (var widget in ControlsWidgets)
        {
            widget.Node.Active = widget.Id switch
            {
                BUTTON_SHOOT => GameControlsConfigManager.Instance?.GetCurrentControlConfig().ShootButton ?? true,
                BUTTON_POWERUP => !hasPowerUpSlots,
                DISPLAY_AMMO or BUTTON_SPEED or BUTTON_HEALTH or BUTTON_NADE => hasPowerUpSlots,
                _ => true,
            };
        }
        statusTxt.Text = "";
        Choose(ControlsWidgets[0]);
    }

    public void OnReset()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        foreach (var widget in ControlsWidgets) widget.Reset();
        // The slider shows the size of the chosen control, which may have changed.
        if (mChosen != null) Choose(mChosen);
        ShowStatus("RESET COMPLETE", sSuccessColor);
    }

    public void OnSave()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        // Changes are saved as soon as they are made, so for the player this only confirms them.
        foreach (var widget in ControlsWidgets) widget.SaveWidetDataToLocal(widget.WidgetData);
        ShowStatus("SAVED", sSuccessColor);
    }

    /// <summary>Resets all controls if one was moved onto another, since the player couldn't press both.</summary>
    public void ValidateOverlapping(ControlsWidget moved)
    {
        if (!ControlsWidgets.Exists(other => other != moved && other.Node.Active && other.Overlaps(moved))) return;
        OnReset();
        ShowStatus("CONTROLS RESET DUE TO OVERLAPPING!", sErrorColor);
    }

    public void OnBackBtnTap() => UIManager.Instance.CloseScreen(ScreenId.CustomizeControlsScreen, playAnimation: false);

    void Choose(ControlsWidget widget)
    {
        mChosen = widget;
        foreach (var other in ControlsWidgets) other.Select(other == widget);
        WidgetSizeSlider.Min = widget.MinSize;
        WidgetSizeSlider.Max = widget.MaxSize;
        WidgetSizeSlider.SetSilently(widget.WidgetData.Scale);
    }

    void ShowStatus(string term, Color color)
    {
        mFading?.Stop();
        statusTxt.Text = ScriptLocalization.Get(term);
        statusTxt.Color = color;
        mFading = statusTxt.FadeTo(0, kFadeTime).InAppTime().OnEnd(() => statusTxt.Text = "");
    }
}
