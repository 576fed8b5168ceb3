using System.Globalization;

namespace Client;

/// <summary>A hero's level on its star: three levels share one, the last has its own. Whoever plays has a plain one for his own.</summary>
public sealed class PlayerLevelWidget : Component
{
    const int kPlayersStar = 4;

    [Field] List<Node> m_starList = [];
    [Field] Label m_starLevelTxt = null!;

    static int GetStarIndex(int level) => level is >= 1 and <= 9 ? (level - 1) / 3 : 3;

    public void SetStarInfo(int level) => Show(GetStarIndex(level), level);

    public void SetPlayerLevel(int level) => Show(kPlayersStar, level);

    void Show(int star, int level)
    {
        for (int i = 0; i < m_starList.Count; i++) m_starList[i].Active = i == star;
        m_starLevelTxt.Text = level.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Nobody knows yet.</summary>
    public void SetUnknown()
    {
        SetStarInfo(1);
        m_starLevelTxt.Text = "?";
    }
}
