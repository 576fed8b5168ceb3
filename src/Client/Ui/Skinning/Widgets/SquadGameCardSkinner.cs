namespace Client;

/// <summary>Applies the skin to the card of a round that a squad can vote for.</summary>
public sealed class SquadGameCardSkinner : UISkinner
{
    [Look("SquadVotingScreenSkinnerData.GameNameText")] Label? GameNameText;
    [Look("SquadVotingScreenSkinnerData.VotedStatusText")] Label? VotedStatusText;
    [Look("SquadVotingScreenSkinnerData.VoteYesText")] Label? VoteYesText;
    [Look("SquadVotingScreenSkinnerData.VoteNoText")] Label? VoteNoText;
    [Look("SquadVotingScreenSkinnerData.VoteCountText")] Label? VoteCountText;
    [Look("SquadVotingScreenSkinnerData.VoteBtnText")] Label? VoteBtnText;
}
