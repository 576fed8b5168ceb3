using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>What lies over the ground of the marbles: whose turn it is, for how long, and how it stands.</summary>
public sealed class MarbleUIHandler : Component
{
    const float kStands = 0, kOverPlaster = 215, kAway = -500, kSlide = 0.5f;
    const int kNameLength = 12;

    [Field] MarblePlayerSectionGrid Player1Grid = null!, Player2Grid = null!;
    [Field] Skeleton TurnPlayerAvatar = null!;
    [Field] Image GreenTimer = null!;
    [Field] Node ConsoleMessageObject = null!;
    [Field] Label ConsoleMessage = null!;

    Routine? mMessage;
    Tween? greenTween;
    string mMyId = "";

    /// <summary>Who is out has something in its place.</summary>
    float mMessageStands;

    public void InitUI(Player my, Player opp, bool isOut)
    {
        mMyId = my.Id;
        mMessageStands = isOut ? kOverPlaster : kStands;
        Player1Grid.InitPlayerGrid(my);
        Player2Grid.InitPlayerGrid(opp);
    }

    public void ShowConsoleMessage(string message, float stayDuration)
    {
        Stop(mMessage);
        mMessage = Run(Say(message, stayDuration));
    }

    IEnumerator Say(string message, float time)
    {
        ConsoleMessage.Text = message;
        ConsoleMessageObject.MoveTo(null, mMessageStands, kSlide).With(Ease.OutBack);
        yield return Wait.Seconds(time);
        ConsoleMessageObject.MoveTo(null, kAway, kSlide);
    }

    /// <param name="isRound">Not the whole match yet.</param>
    public void ShowWinnerMessage(bool isRound, string wonBy, float stayDuration)
    {
        string name = ClassicLooks.NameOf(GameManager.GetInstance().GameData.GetPlayerById(wonBy), kNameLength);
        string what = isRound ? $"{QZ_UI_Screen_Strings.WON} {QZ_UI_Screen_Strings.ROUND}" : QZ_UI_Screen_Strings.WINS;
        ShowConsoleMessage($"{name} {what}", stayDuration);
    }

    public void SetTurnAvatar(Player thrower) => TurnPlayerAvatar.ShowPlain(thrower, "human_face", false);

    public void StartRoundTimer(float roundTimer)
    {
        StopRoundTimer();
        GreenTimer.Fill = 1;
        greenTween = GreenTimer.FillTo(0, roundTimer).With(Ease.Linear);
    }

    public void StopRoundTimer()
    {
        greenTween?.Stop();
        GreenTimer.Fill = 0;
    }

    public void UpdateShowRoundResult(Team team)
    {
        foreach (var (index, round) in team.Rounds.Index())
        {
            if (round.WonBy.Length == 0) continue;
            Player1Grid.SetRoundStatus(index + 1, round.WonBy == mMyId);
            Player2Grid.SetRoundStatus(index + 1, round.WonBy != mMyId);
        }
    }
}
