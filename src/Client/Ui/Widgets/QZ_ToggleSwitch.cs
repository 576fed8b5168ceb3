namespace Client;

/// <summary>A vertical switch with different colours for on and off. The handle is at the bottom while the switch is on.</summary>
public sealed class QZ_ToggleSwitch : Component
{
    const float kMoveTime = 0.2f, kRelativeTravel = 0.25f;

    [Field] Button mToggleButton = null!;
    [Field] Graphic mBaseImage = null!;
    [Field] Graphic mHandleImage = null!;

    Color mPosBaseClr, mNegBaseClr, mPosHandleClr, mNegHandleClr;
    float mBaseBgHeight, mInitialHandlePos;
    Action<bool>? OnValueChanged;

    public bool CurrentState { get; private set; }

    // Read only once, since the handle has moved by the time the switch is initialised again.
    protected override void OnCreated() => mInitialHandlePos = mHandleImage.Node.Position.Y;

    protected override void OnEnabled() => mToggleButton.Tapped += OnToggleTapped;

    protected override void OnDisabled()
    {
        // Handle and colours stay as they are, so the switch must be initialised again before it is shown again.
        CurrentState = false;
        mToggleButton.Tapped -= OnToggleTapped;
    }

    public void InitializeToggle(string posBaseClr, string posHandleClr, string negBaseClr,
        string negHandleClr, Action<bool>? onValueChanged, bool initialState)
    {
        mPosBaseClr = QZ_UtilityClass.GetColorFromHexa(posBaseClr);
        mPosHandleClr = QZ_UtilityClass.GetColorFromHexa(posHandleClr);
        mNegBaseClr = QZ_UtilityClass.GetColorFromHexa(negBaseClr);
        mNegHandleClr = QZ_UtilityClass.GetColorFromHexa(negHandleClr);
        mBaseBgHeight = mBaseImage.Rect.Size.Y;
        if (CurrentState == initialState)
        {
            // The switch goes to the other state and back. The listener of an earlier call receives the first change, the new one the second.
            SetState(!initialState);
            OnValueChanged = onValueChanged;
            SetState(initialState);
        }
        else
        {
            // Only the listener of an earlier call receives this change.
            SetState(initialState);
            OnValueChanged = onValueChanged;
        }
    }

    public void OnToggleTapped() => SetState(!CurrentState);

    /// <summary>Sets the state and reports it.</summary>
    void SetState(bool isOn)
    {
        CurrentState = isOn;
        float travel = kRelativeTravel * mBaseBgHeight;
        float handleY = isOn ? mInitialHandlePos - travel : mInitialHandlePos + travel;
        mHandleImage.Node.MoveTo(x: null, handleY, kMoveTime);
        OnValueChanged?.Invoke(CurrentState);
        SetRespectiveToggleColor();
    }

    public void SetRespectiveToggleColor()
    {
        mBaseImage.Color = CurrentState ? mPosBaseClr : mNegBaseClr;
        mHandleImage.Color = CurrentState ? mPosHandleClr : mNegHandleClr;
    }
}
