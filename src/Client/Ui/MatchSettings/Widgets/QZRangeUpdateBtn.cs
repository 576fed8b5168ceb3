using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A value with buttons to decrease and increase it. The option for the task bar is shown as a switch instead.</summary>
public sealed class QZRangeUpdateBtn : Component
{
    [Field] Button mDecrementBtn = null!;
    [Field] Button mIncrementBtn = null!;
    [Field] Label mRangeValueTxt = null!;
    [Field] Node mButtonHolder = null!;
    [Field] Node? m_disabledBg;
    [Field] Node Bg = null!;
    [Field] Node? mTaskHolder;
    [Field] Toggle? mTaskBtn;
    [Field] Label? txtTask;

    QZRangeUpdateBtnDetail mDetail = new(IncrementStep: 1, MinValue: 0, MaxValue: 0, OnIncrementBtnClicked: null, OnDecrementBtnClicked: null);
    float mCurrentRangeValue;
    bool mShouldDisableBg;

    /// <summary>True if the option is shown as a switch, without the buttons to decrease and increase the value.</summary>
    bool mIsSwitch;

    protected override void OnCreated()
    {
        mDecrementBtn.Tapped += OnDecrementValueBtnClicked;
        mIncrementBtn.Tapped += OnIncrementValueBtnClicked;
        mTaskBtn?.Changed += _ => TaskButtonAction();
    }

    public void Initialize(QZRangeUpdateBtnDetail detail, float currentValue, bool canEdit, bool disableBg, GameSettingOption optionType)
    {
        mDetail = detail;
        mShouldDisableBg = disableBg;
        mIsSwitch = optionType == GameSettingOption.eTaskBarUpdates && mTaskHolder != null;
        DisableorEnableControlButtons(canEdit);
        SetRangeValueText(currentValue);
        mTaskHolder?.Active = mIsSwitch;
        Bg.Active = !mIsSwitch;
        mRangeValueTxt.Node.Active = !mIsSwitch;
    }

    public void DisableorEnableControlButtons(bool canEdit)
    {
        mButtonHolder.Active = canEdit && !mIsSwitch;
        mTaskBtn?.Interactable = canEdit;
        m_disabledBg?.Active = mShouldDisableBg && !canEdit;
    }

    public void SetRangeValueText(float value)
    {
        mCurrentRangeValue = value;
        mRangeValueTxt.Text = GamePlaySettingManager.TextOf(value, mDetail.RangeTextValues, mDetail.ConcatText);
        SetRangeButtonColor();
    }

    public void SetRangeButtonColor()
    {
        mIncrementBtn.Interactable = CanStep(1);
        mDecrementBtn.Interactable = CanStep(-1);
        // The switch has two values, and the higher one means on.
        bool isAtMaximum = !CanStep(1);
        UpdateButtonUI(isOn: isAtMaximum);
    }

    public void OnIncrementValueBtnClicked() => Step(mIncrementBtn, 1, mDetail.OnIncrementBtnClicked);
    public void OnDecrementValueBtnClicked() => Step(mDecrementBtn, -1, mDetail.OnDecrementBtnClicked);

    /// <summary>Increases the value if possible, else decreases it. With two values that works like a switch.</summary>
    public void TaskButtonAction()
    {
        if (CanStep(1)) OnIncrementValueBtnClicked();
        else OnDecrementValueBtnClicked();
    }

    void UpdateButtonUI(bool isOn)
    {
        mTaskBtn?.SetSilently(isOn);
        string text = isOn ? QZ_UI_Screen_Strings.ON : QZ_UI_Screen_Strings.OFF;
        txtTask?.Text = text;
    }

    bool CanStep(int direction) => direction > 0
        ? mCurrentRangeValue + mDetail.IncrementStep <= mDetail.MaxValue
        : mCurrentRangeValue - mDetail.IncrementStep >= mDetail.MinValue;

    /// <summary>Changes the value at once, not after the press animation. So quick taps all count, and none leaves the range.</summary>
    void Step(Button button, int direction, Action<float>? report)
    {
        if (!CanStep(direction)) return;
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickDefault, onComplete: null);
        SetRangeValueText(mCurrentRangeValue + direction * mDetail.IncrementStep);
        report?.Invoke(mCurrentRangeValue);
    }
}
