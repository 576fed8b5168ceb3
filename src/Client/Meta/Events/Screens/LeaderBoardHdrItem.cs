using Client;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Column titles of a leaderboard.</summary>
public sealed class LeaderBoardHdrItem : Component
{
    [Field] Label m_rankTxt = null!;
    [Field] Label m_playerNameTxt = null!;
    [Field] Label m_gamesPlayedTxt = null!;
    [Field] Label m_coinsEarnedTxt = null!;

    public void InitializeHdrRow() => Show(GAME_PLAYED, COINS_EARNED);

    /// <param name="shouldWinRow">True to give the third column the title for wins and losses; false to leave it without a title.</param>
    public void InitializeEventHdrRow(bool shouldWinRow) => Show(shouldWinRow ? WIN_LOSE.ToUpperInvariant() : "", WINS);

    void Show(string third, string fourth)
    {
        m_rankTxt.Text = RANK;
        m_playerNameTxt.Text = PLAYER_NAME;
        m_gamesPlayedTxt.Text = third;
        m_coinsEarnedTxt.Text = fourth;
    }
}
