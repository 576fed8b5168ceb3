using QZ_MiniTasks;

namespace Client;

/// <summary>A badge that appears at the top of the screen when the player has knocked somebody out, or assisted.</summary>
public sealed class PumbleWarTargetKilled : PopUp
{
    const float kDisplayTime = 1.5f;

    [Field] Node mBadge = null!;
    [Field] Label txtTarget = null!;
    [Field] Label txtKilled = null!;
    [Field] Image imgiCon = null!;
    [Field] Sprite sprAssist = null!;
    [Field] Sprite sprKill = null!;

    /// <param name="isAssist">True if the player has only assisted.</param>
    public static void Open(bool isAssist) => UIManager.Instance.QueuePush(ScreenId.PumbleWarTargetKilledID, new() { ["assist"] = isAssist });

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI(data);
    }

    public override void OnRefresh(Data data) => InitializeUI(data);

    public override void OnPop() => PopFinished();

    public void InitializeUI(Data data)
    {
        bool isAssist = data.Get<bool>("assist");
        // The two labels read "KILL ASSIST" or "TARGET KILLED".
        txtTarget.Text = isAssist ? QZ_UI_Screen_Strings.KILL : QZ_UI_Screen_Strings.TARGET;
        txtKilled.Text = isAssist ? QZ_UI_Screen_Strings.ASSIST : QZ_UI_Screen_Strings.KILLED;
        imgiCon.Sprite = isAssist ? sprAssist : sprKill;
        QZ_SoundManager.Instance.PlayAudioClip(isAssist ? "Score_Assist" : "Score_Out");
        mBadge.Scale = new(0.4f, 0.4f);
        mBadge.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        Unschedule(ClosedButtonOnTap);
        Schedule(ClosedButtonOnTap, kDisplayTime);
    }

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreenById(id.name);
}
