using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The HUD of a duel of marbles: whose turn it is, the time left, the score and messages.</summary>
public sealed class MarbleUIHandler : Component
{
    const float kMessageY = 0, kMessageYOverBanner = 215, kHiddenY = -500, kSlideTime = 0.5f;
    const int kNameLength = 12;

    [Field] MarblePlayerSectionGrid Player1Grid = null!, Player2Grid = null!;
    [Field] Skeleton TurnPlayerAvatar = null!;
    [Field] Image GreenTimer = null!;
    [Field] Node ConsoleMessageObject = null!;
    [Field] Label ConsoleMessage = null!;

    Routine? mMessage;
    Tween? greenTween;
    string mMyId = "";

    /// <summary>Vertical position of the messages. Spectators and eliminated players see them higher up, above the banner for eliminated players.</summary>
    float mShownY;

    public void InitUI(Player my, Player opp, bool isOut)
    {
        mMyId = my.Id;
        mShownY = isOut ? kMessageYOverBanner : kMessageY;
        Player1Grid.InitPlayerGrid(my);
        Player2Grid.InitPlayerGrid(opp);
    }

    public void ShowConsoleMessage(string message, float stayDuration)
    {
        Stop(mMessage);
        mMessage = Run(ShowMessage(message, stayDuration));
    }

    IEnumerator ShowMessage(string message, float time)
    {
        ConsoleMessage.Text = message;
        ConsoleMessageObject.MoveTo(x: null, mShownY, kSlideTime).With(Ease.OutBack);
        yield return Wait.Seconds(time);
        ConsoleMessageObject.MoveTo(x: null, kHiddenY, kSlideTime);
    }

    /// <param name="isRound">True if the player has won a single try, which the message calls a round; false for the whole duel.</param>
    public void ShowWinnerMessage(bool isRound, string wonBy, float stayDuration)
    {
        string name = ClassicLooks.NameOf(GameManager.GetInstance().GameData.GetPlayerById(wonBy), kNameLength);
        string what = isRound ? $"{QZ_UI_Screen_Strings.WON} {QZ_UI_Screen_Strings.ROUND}" : QZ_UI_Screen_Strings.WINS;
        ShowConsoleMessage($"{name} {what}", stayDuration);
    }

    public void SetTurnAvatar(Player thrower) => TurnPlayerAvatar.ShowPlain(thrower, "human_face", loop: false);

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
            Player1Grid.SetRoundStatus(index + 1, isRoundWinner: round.WonBy == mMyId);
            Player2Grid.SetRoundStatus(index + 1, isRoundWinner: round.WonBy != mMyId);
        }
    }
}
