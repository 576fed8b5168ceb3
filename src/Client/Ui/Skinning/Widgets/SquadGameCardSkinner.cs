namespace Client;

/// <summary>Dresses a game that squads vote for in the skin's looks.</summary>
public sealed class SquadGameCardSkinner : UISkinner
{
    [Look("SquadVotingScreenSkinnerData.GameNameText")] Label? GameNameText;
    [Look("SquadVotingScreenSkinnerData.VotedStatusText")] Label? VotedStatusText;
    [Look("SquadVotingScreenSkinnerData.VoteYesText")] Label? VoteYesText;
    [Look("SquadVotingScreenSkinnerData.VoteNoText")] Label? VoteNoText;
    [Look("SquadVotingScreenSkinnerData.VoteCountText")] Label? VoteCountText;
    [Look("SquadVotingScreenSkinnerData.VoteBtnText")] Label? VoteBtnText;
}
