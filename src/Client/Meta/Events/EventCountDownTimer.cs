namespace Client;

/// <summary>Counts down to a moment on the server's clock.</summary>
public sealed class EventCountDownTimer : Component
{
    const int kSections = 2;

    [Field] Label mTime = null!;

    long mEndTime;
    string mCaption = "";

    public void SetEventCountDownTimer(long endTime, string caption)
    {
        (mEndTime, mCaption) = (endTime, caption.Trim());
        Unschedule(ShowTimeLeft);
        Schedule(ShowTimeLeft, 1, 1);
        ShowTimeLeft();
    }

    void ShowTimeLeft()
    {
        long left = mEndTime - VLSDKManager.ServerTimestamp;
        mTime.Text = left < 1 ? "" : $"{ScriptLocalization.Get(mCaption)} {Util.GetTimeDurationString(TimeSpan.FromSeconds(left), kSections)}".Trim();
        if (left < 1) Unschedule(ShowTimeLeft);
    }
}
