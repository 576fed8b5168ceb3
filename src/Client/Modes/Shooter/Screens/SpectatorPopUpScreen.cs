using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The last seconds of a round, counted aloud; or a short message to everybody.</summary>
public sealed class SpectatorPopUpScreen : PopUp
{
    [Field] Node mHeaderHolder = null!;
    [Field] Label roundText = null!;
    [Field] Label subInfoText = null!;
    [Field] Node mCountDownrHolder = null!;
    [Field] Label countDownText = null!;

    static GameManager Game => GameManager.GetInstance();

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI(data);
    }

    public override void OnPop() => PopFinished();

    public void InitializeUI(Data data)
    {
        bool isMessage = data.TryGet<string>("header", out var header);
        mHeaderHolder.Active = isMessage;
        mCountDownrHolder.Active = !isMessage;
        if (!isMessage)
        {
            Run(CountDownTimer());
            return;
        }
        roundText.Text = header ?? "";
        subInfoText.Text = data.TryGet<string>("subHeader", out var more) ? more ?? "" : "";
        Schedule(ClosedButtonOnTap, data.TryGet<float>("hideTime", out float stays) ? stays : 1);
    }

    public IEnumerator CountDownTimer()
    {
        for (int left = GetTimeLeft() - 1; left >= 0; left = GetTimeLeft() - 1)
        {
            countDownText.Text = $"{left}";
            QZ_SoundManager.Instance.PlayAudioClip(left <= 5 ? "Match_Last_Seconds" : "Count_Tick");
            mCountDownrHolder.Scale = Vector2.One;
            mCountDownrHolder.ScaleTo(0.65f, 0.65f, 0.5f).With(Ease.OutExpo);
            yield return Wait.Seconds(1);
        }
        ClosedButtonOnTap();
    }

    /// <summary>Seconds of the running round; 0 when none runs.</summary>
    public int GetTimeLeft()
    {
        Actor? room = Game.GameData.State.Game();
        var round = room.FindOne<Status>(Types.STATUS, Game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS);
        return round?.CurrentStatus == Statuses.TDM_ROUND_START && room.GetTimer(round.TimerId) is { } timer ? timer.TimeLeft / 1000 % 60 : 0;
    }

    public void ClosedButtonOnTap()
    {
        Unschedule(ClosedButtonOnTap);
        UIManager.Instance.CloseScreen(id, false);
    }
}
