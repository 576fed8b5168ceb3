namespace Client;

/// <summary>An upright switch that tells its state by colour; down is on.</summary>
public sealed class QZ_ToggleSwitch : Component
{
    const float kMoveTime = 0.2f, kWay = 0.25f;

    [Field] Button mToggleButton = null!;
    [Field] Graphic mBaseImage = null!;
    [Field] Graphic mHandleImage = null!;

    Color mPosBaseClr, mNegBaseClr, mPosHandleClr, mNegHandleClr;
    float mBaseBgHeight, mInitialHandlePos;
    Action<bool>? OnValueChanged;

    public bool CurrentState { get; private set; }

    // taken once: a switch that is set up again would else wander off its base
    protected override void OnCreated() => mInitialHandlePos = mHandleImage.Node.Position.Y;

    protected override void OnEnabled() => mToggleButton.Tapped += OnToggleTapped;

    protected override void OnDisabled()
    {
        CurrentState = false;
        mToggleButton.Tapped -= OnToggleTapped;
    }

    public void InitializeToggle(string posBaseClr, string posHandleClr, string negBaseClr,
        string negHandleClr, Action<bool>? onValueChanged, bool initialState)
    {
        (mPosBaseClr, mPosHandleClr) = (QZ_UtilityClass.GetColorFromHexa(posBaseClr), QZ_UtilityClass.GetColorFromHexa(posHandleClr));
        (mNegBaseClr, mNegHandleClr) = (QZ_UtilityClass.GetColorFromHexa(negBaseClr), QZ_UtilityClass.GetColorFromHexa(negHandleClr));
        mBaseBgHeight = mBaseImage.Rect.Size.Y;
        OnToggleTapped();
        OnValueChanged = onValueChanged;
        if (CurrentState != initialState) OnToggleTapped();
    }

    public void OnToggleTapped()
    {
        CurrentState = !CurrentState;
        mHandleImage.Node.MoveTo(null, mInitialHandlePos + (CurrentState ? -kWay : kWay) * mBaseBgHeight, kMoveTime);
        OnValueChanged?.Invoke(CurrentState);
        SetRespectiveToggleColor();
    }

    public void SetRespectiveToggleColor() =>
        (mBaseImage.Color, mHandleImage.Color) = CurrentState ? (mPosBaseClr, mPosHandleClr) : (mNegBaseClr, mNegHandleClr);
}
