namespace Client;

/// <summary>Between two games: how the squads stand.</summary>
public sealed class DGPSquadScoreScreen : PopUp
{
    const float kStands = 8;

    [Field] DPGPodiums mPodiums = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        mPodiums.Show(PartyRoom.GetAllSquadsScoreData().Select(squad => squad.SquadId), winnersCheer: false);
        Schedule(() => UIManager.Instance.CloseScreen(id, false), kStands);
    }

    public override void OnPop() => PopFinished();
}
