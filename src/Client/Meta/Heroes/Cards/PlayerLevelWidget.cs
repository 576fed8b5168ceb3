using System.Globalization;

namespace Client;

/// <summary>A hero's level on its star: three levels share one, the last has its own.</summary>
public sealed class PlayerLevelWidget : Component
{
    [Field] List<Node> m_starList = [];
    [Field] Label m_starLevelTxt = null!;

    static int GetStarIndex(int level) => level is >= 1 and <= 9 ? (level - 1) / 3 : 3;

    public void SetStarInfo(int level)
    {
        for (int i = 0; i < m_starList.Count; i++) m_starList[i].Active = i == GetStarIndex(level);
        m_starLevelTxt.Text = level.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Nobody knows yet.</summary>
    public void SetUnknown()
    {
        SetStarInfo(1);
        m_starLevelTxt.Text = "?";
    }
}
