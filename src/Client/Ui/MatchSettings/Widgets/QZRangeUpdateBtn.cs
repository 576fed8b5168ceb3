using QZ_MiniTasks;

namespace Client;

/// <summary>A value between a minus and a plus.</summary>
public sealed class QZRangeUpdateBtn : Component
{
    [Field] Button mDecrementBtn = null!;
    [Field] Button mIncrementBtn = null!;
    [Field] Label mRangeValueTxt = null!;
    [Field] Node mButtonHolder = null!;
    [Field] Node? m_disabledBg;

    QZRangeUpdateBtnDetail mDetail = new(1, 0, 0, null, null);
    float mCurrentRangeValue;
    bool mShouldDisableBg;

    protected override void OnCreated()
    {
        mDecrementBtn.Tapped += OnDecrementValueBtnClicked;
        mIncrementBtn.Tapped += OnIncrementValueBtnClicked;
    }

    public void Initialize(QZRangeUpdateBtnDetail detail, float currentValue, bool canEdit, bool disableBg)
    {
        (mDetail, mShouldDisableBg) = (detail, disableBg);
        DisableorEnableControlButtons(canEdit);
        SetRangeValueText(currentValue);
    }

    public void DisableorEnableControlButtons(bool canEdit)
    {
        mButtonHolder.Active = canEdit;
        m_disabledBg?.Active = mShouldDisableBg && !canEdit;
    }

    public void SetRangeValueText(float value)
    {
        mCurrentRangeValue = value;
        mRangeValueTxt.Text = GamePlaySettingManager.TextOf(value, mDetail.RangeTextValues, mDetail.ConcatText);
        SetRangeButtonColor();
    }

    public void SetRangeButtonColor() => (mIncrementBtn.Interactable, mDecrementBtn.Interactable) = (CanStep(1), CanStep(-1));

    public void OnIncrementValueBtnClicked() => Step(mIncrementBtn, 1, mDetail.OnIncrementBtnClicked);
    public void OnDecrementValueBtnClicked() => Step(mDecrementBtn, -1, mDetail.OnDecrementBtnClicked);

    bool CanStep(int way) => way > 0
        ? mCurrentRangeValue + mDetail.IncrementStep <= mDetail.MaxValue
        : mCurrentRangeValue - mDetail.IncrementStep >= mDetail.MinValue;

    /// <summary>The value moves with the press, not after it: quick taps all count, and none oversteps the range.</summary>
    void Step(Button button, int way, Action<float>? report)
    {
        if (!CanStep(way)) return;
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickDefault, null);
        SetRangeValueText(mCurrentRangeValue + way * mDetail.IncrementStep);
        report?.Invoke(mCurrentRangeValue);
    }
}
