namespace Client;

/// <summary>A button with a text and optionally an icon, an animated skeleton and a ripple effect.</summary>
public class CustomButtonView : Component
{
    [Field] protected Button btn = null!;
    [Field] protected Label? btnTxt;
    [Field] protected Image? btnIcon;
    [Field] protected Node? btnIconParent;
    [Field] protected Graphic? btnBg;
    [Field] Image? rippleEffect;
    [Field] Node? rippleFx;
    [Field] Skeleton? btnSkeleton;
    [Field] string activeAnim = "use_active_green";
    [Field] string inActiveAnim = "use_idle_green";
    [Field] string pressAnim = "use_press_green";
    Action? btnClick, btn2Click;

    public string PressAnim => pressAnim;

    protected override void OnCreated()
    {
        // Removes other listeners: a tap runs only the actions that this view was given.
        btn.Tapped = null;
        btn.Tapped += OnClick;
    }

    protected override void OnDestroyed()
    {
        btnClick = null;
        btn2Click = null;
    }

    public virtual void Init(string? text, Action? onClick, Sprite? icon = null)
    {
        btnClick = onClick;
        if (!string.IsNullOrEmpty(text)) SetBtnText(text);
        if (icon != null) SetBtnIcon(icon);
    }

    /// <summary>Sets up a button that plays a sound and a press animation before its action runs.</summary>
    public void Init(string? text, string clip, Action onPressed) => Init(text, () => Press(clip, onPressed));

    /// <summary>Plays a sound and the press animation, then runs the action. For buttons that decide at each tap whether to react.</summary>
    public void Press(string clip, Action onPressed, float scaleFactor = QZ_UtilityClass.kPressed) =>
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(Node, clip, onPressed, rippleImage: rippleEffect, scaleFactor: scaleFactor, rippleEffect: rippleFx);

    public virtual void SetButtonWithIcon(string text, Sprite? icon)
    {
        SetBtnText(text);
        ShowBtnIcon(icon != null);
        if (icon != null) SetBtnIcon(icon);
        // If the view has no image for icons, the button itself shows them.
        else if (btnIcon == null) btn.Icon = null;
    }

    /// <summary>Sets an extra action, which runs after the usual one at each tap. Replaces an earlier extra action.</summary>
    public void AddExtraEvent(Action action) => btn2Click = action;

    /// <summary>Removes the button's action, but not the one that was set with <see cref="AddExtraEvent"/>.</summary>
    public void Reset() => btnClick = null;

    public void SetBtnText(string text)
    {
        if (btnTxt != null) btnTxt.Text = text;
        else btn.Text = text;
    }

    public void SetBtnIcon(Sprite sprite)
    {
        if (btnIcon != null) btnIcon.Sprite = sprite;
        else btn.Icon = sprite;
    }

    public void SetButtonBg(Sprite sprite)
    {
        if (btnBg is Image image) image.Sprite = sprite;
    }

    public void SetBtnTextColor(string color)
    {
        if (btnTxt != null && color != "") btnTxt.Color = Util.GetColor(color);
    }

    public void SetBtnBgColor(string color)
    {
        if (btnBg is Panel face && color != "") face.Dye(Util.GetColor(color));
    }

    public void ShowBtnText(bool show)
    {
        if (btnTxt != null) btnTxt.Node.Active = show;
    }

    public void ShowOrHideButtonBg(bool show)
    {
        if (btnBg != null) btnBg.Enabled = show;
    }

    public void ShowBtnIcon(bool show)
    {
        if ((btnIconParent ?? btnIcon?.Node) is { } icon) icon.Active = show;
    }

    public void SetIsInteractable(bool value)
    {
        btn.Interactable = value;
        string animation = value ? activeAnim : inActiveAnim;
        SetBtnAnim(animation);
    }

    public void SetBtnAnim(string animation, bool loop = true)
    {
        if (btnSkeleton is { IsReady: true }) btnSkeleton.Play(track: 0, animation, loop);
    }

    public void ApplyMaterialToBtn(Material? material, string textColor)
    {
        if (btnBg != null) btnBg.Material = material;
        if (btnTxt != null) btnTxt.Color = QZ_UtilityClass.GetColorFromHexa(textColor);
    }

    void OnClick()
    {
        btnClick?.Invoke();
        btn2Click?.Invoke();
    }
}
