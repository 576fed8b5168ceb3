namespace Client;

/// <summary>A switch between two named states. Its handle shows the name of the current one. By default, the switch is hidden in public rooms.</summary>
public sealed class QZ_ToggleSwitchWithText : Component
{
    const float kMoveTime = 0.2f;

    [Field] Button mToggleButton = null!;
    [Field] Node mHandle = null!;
    [Field] Graphic mHandleImage = null!;
    [Field] Rect mToggleBase = null!;
    [Field] Label mActiveToggleText = null!;
    [Field] Label mDeActiveTogglePosText = null!;
    [Field] Label mDeActiveToggleNegText = null!;

    // The handle has the colour of the state that the next tap switches to.
    [Field] Color mPosHandleColor = Color.White;
    [Field] Color mNegHandleColor = Color.White;
    [Field] bool useFixValue;
    [Field] float fixValue;
    [Field] bool shouldHideOnPublic = true;

    float mBaseBgWidth;
    Action<bool>? OnValueChanged;
    Tween? mMoving;

    public bool CurrentState { get; private set; }

    protected override void OnEnabled() => mToggleButton.Tapped += OnToggleTapped;

    protected override void OnDisabled() => mToggleButton.Tapped -= OnToggleTapped;

    public void InitializeToggle(string posText, string negText, Action<bool>? onValueChanged, bool initialState)
    {
        mDeActiveTogglePosText.Text = posText;
        mDeActiveToggleNegText.Text = negText;
        mBaseBgWidth = mToggleBase.Size.X;
        // The listener of an earlier call still receives this state. The new one receives only later states.
        onToggleChanged(initialState);
        OnValueChanged = onValueChanged;
    }

    /// <summary>Sets the state and reports it, as a tap does.</summary>
    public void SetState(bool state) => onToggleChanged(state);

    public void OnToggleTapped() => onToggleChanged(!CurrentState);

    public void OnLanguageChanged(string posText, string negText)
    {
        mDeActiveTogglePosText.Text = posText;
        mDeActiveToggleNegText.Text = negText;
        UpdateHandleText();
    }

    /// <summary>Shows the state and reports it to the listener. Without a listener, the handle jumps to its place instead of sliding there.</summary>
    void onToggleChanged(bool value)
    {
        if (OnValueChanged == null)
        {
            ShowState(value, moveTime: 0);
            return;
        }
        ShowState(value, kMoveTime);
        OnValueChanged(value);
    }

    void ShowState(bool value, float moveTime)
    {
        CurrentState = value;
        // SetState may be called before InitializeToggle.
        if (mBaseBgWidth == 0) mBaseBgWidth = mToggleBase.Size.X;
        float leftEnd = (mHandle.Rect!.Size.X - mBaseBgWidth) / 2;
        float onX = useFixValue ? fixValue : leftEnd;
        float handleX = value ? onX : -onX;
        mMoving?.Stop();
        mMoving = mHandle.MoveTo(handleX, y: null, moveTime).OnEnd(HideInPublicRoom);
        UpdateHandleText();
        mHandleImage.Color = value ? mNegHandleColor : mPosHandleColor;
    }

    void UpdateHandleText() => mActiveToggleText.Text = (CurrentState ? mDeActiveTogglePosText : mDeActiveToggleNegText).Text;

    void HideInPublicRoom()
    {
        if (shouldHideOnPublic && GameManager.GetInstance().IsPublic()) Node.Active = false;
    }
}
