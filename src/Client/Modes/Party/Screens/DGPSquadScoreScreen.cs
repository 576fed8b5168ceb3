/*
 * Puts the squads on the podiums, best first, as soon as the screen is pushed, then closes itself
 * after the delay that the party rules give for DPG_SCORE_UPDATE_DELAY.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Shows the ranking of the squads between two games.</summary>
public sealed class DGPSquadScoreScreen : PopUp
{
    [Field] DPGPodiums mPodiums = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        mPodiums.Show([.. PartyRoom.GetAllSquadsScoreData().Select(squad => squad.SquadId)], winnersCheer: false);
        Schedule(() => UIManager.Instance.CloseScreen(id, playAnimation: false), (float)MatchRules.Of<PartyRules>().Status[Statuses.DPG_SCORE_UPDATE_DELAY]);
    }

    public override void OnPop() => PopFinished();
}
