/*
 * Lists only labels, each tied to its own text entry by a Look attribute, and relies on the
 * inherited ApplySkin. Entries are plain strings, so the compiler won't notice one that the skin
 * lacks.
 */
namespace Client;

/// <summary>Applies the skin to the screen that introduces a game of Pool Party.</summary>
public sealed class DPGUIScreenSkinner : UISkinner
{
    [Look("DPGUIScreensSkinnerData.ScreenHdrText")] Label? m_screenHdrText;
    [Look("DPGUIScreensSkinnerData.SquadNameTxt")] Label? m_squadNameTxt;
    [Look("DPGUIScreensSkinnerData.GameDescTxt")] Label? m_gameDescTxt;
    [Look("DPGUIScreensSkinnerData.TeamNameTxt")] Label? m_teamNameTxt;
    [Look("DPGUIScreensSkinnerData.GameTutoText")] Label? m_gameTutoText;
    [Look("DPGUIScreensSkinnerData.PodiumTeamNameTxt")] Label? m_podiumTeamNameTxt;
    [Look("DPGUIScreensSkinnerData.ScoreHdrTxt")] Label? m_scoreHdrTxt;
    [Look("DPGUIScreensSkinnerData.ScoreValueTxt")] Label? m_scoreValueTxt;
}
