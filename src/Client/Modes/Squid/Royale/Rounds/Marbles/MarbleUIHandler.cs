using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>What lies over the ground of the marbles: whose turn it is, for how long, and how it stands.</summary>
public sealed class MarbleUIHandler : Component
{
    const float kStands = 0, kAway = -500, kSlide = 0.5f;

    [Field] MarblePlayerSectionGrid Player1Grid = null!, Player2Grid = null!;
    [Field] Skeleton TurnPlayerAvatar = null!;
    [Field] Image GreenTimer = null!;
    [Field] Node ConsoleMessageObject = null!;
    [Field] Label ConsoleMessage = null!;

    Routine? mMessage;
    Player? mMe, mOpponent;

    public void InitUI(Player my, Player opp)
    {
        (mMe, mOpponent) = (my, opp);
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
        ConsoleMessageObject.MoveTo(null, kStands, kSlide).With(Ease.OutBack);
        yield return Wait.Seconds(time);
        ConsoleMessageObject.MoveTo(null, kAway, kSlide);
    }

    public void SetTurn(Player thrower, float seconds)
    {
        TurnPlayerAvatar.ShowPlain(thrower, "human_face", false);
        Tween.StopAll(GreenTimer.Node);
        GreenTimer.Fill = 1;
        if (seconds > 0) GreenTimer.FillTo(0, seconds).With(Ease.Linear);
    }

    public void StopRoundTimer() => Tween.StopAll(GreenTimer.Node);

    public void UpdateShowRoundResult(Team team)
    {
        if (mMe == null || mOpponent == null) return;
        Player1Grid.Show(mMe, team.Rounds);
        Player2Grid.Show(mOpponent, team.Rounds);
    }
}
