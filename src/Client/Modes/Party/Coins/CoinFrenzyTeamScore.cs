/*
 * Keeps a squad's running coin total, which grows by the increments passed in and is redrawn each
 * time.
 */
using System.Globalization;

namespace Client;

/// <summary>Shows the icon, name and coins of a squad.</summary>
public sealed class CoinFrenzyTeamScore : Component
{
    [Field] Image mTeamAvatar = null!;
    [Field] Label texTeamName = null!, texCoinCount = null!;

    int iScoreCount;

    /// <summary>
    /// Adding 0 writes the label without losing coins that were added before the first frame.
    /// </summary>
    protected override void OnFirstFrame() => UpdateScoreBy(0);

    public void Init(DPGTeamInfo team, string name)
    {
        mTeamAvatar.Sprite = team.TeamIcon;
        texTeamName.Text = name;
    }

    public void UpdateScoreBy(int iScoreAdd)
    {
        iScoreCount += iScoreAdd;
        texCoinCount.Text = iScoreCount.ToString(CultureInfo.InvariantCulture);
    }
}
