namespace Client;

/// <summary>Applies the skin to the vote for the next round.</summary>
public sealed class SquadScreensSkinner : UISkinner
{
    [Look("SquadVotingScreenSkinnerData.VotingTimeText")] Label? VotingTimeText;
    [Look("SquadVotingScreenSkinnerData.VotingTeamNameTxt")] Label? ScreenHdrText;
    [Look("SquadVotingScreenSkinnerData.VotingText")] Label? GuardVotingText;
    [Look("SquadVotingScreenSkinnerData.VotingText")] Label? PumbleVotingText;
    [Look("SquadVotingScreenSkinnerData.WinConditionInfoTxt")] Label? WinConditionInfoTxt;
    [Look("SquadVotingScreenSkinnerData.NextScreenTimerText")] Label? NextScreenTimerText;
    [Look("SquadVotingScreenSkinnerData.GameWinCountText")] Label? GameWinCountText;
    [Look("SquadVotingScreenSkinnerData.PumbleWinnerText")] Label? PumbleWinnerText;
    [Look("SquadVotingScreenSkinnerData.GuardWinnerText")] Label? GuardWinnerText;
    [Look("SquadVotingScreenSkinnerData.WinnerTeamText")] Label? WinnerTeamText;
    [Look("SquadVotingScreenSkinnerData.ScoreHdrText")] Label? ScoreHdrText;
}
