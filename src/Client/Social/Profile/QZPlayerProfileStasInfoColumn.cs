using System.Globalization;

namespace Client;

/// <summary>A statistic in a profile. Kills and sabotages have a framed icon.</summary>
public sealed class QZPlayerProfileStasInfoColumn : Component
{
    [Field] Label m_HdrTxt = null!, m_DescTxt = null!;
    [Field] Image m_icon = null!, m_iconWithBg = null!;
    [Field] Node m_iconWithBgHolder = null!;

    /// <summary>Icons in the order of <see cref="PlayerProfileInfoType"/>.</summary>
    [Field] List<Sprite> m_iconsList = [];

    public void SetData(PlayerProfileColumnData stat)
    {
        m_HdrTxt.Text = stat.HdrText;
        m_DescTxt.Text = stat.value.ToString(CultureInfo.InvariantCulture);
        bool isFramed = stat.InfoType is PlayerProfileInfoType.eDevilKills or PlayerProfileInfoType.eDevilSabotages;
        m_iconWithBgHolder.Active = isFramed;
        m_icon.Node.Active = !isFramed;
        (isFramed ? m_iconWithBg : m_icon).Sprite = m_iconsList[(int)stat.InfoType];
    }
}
