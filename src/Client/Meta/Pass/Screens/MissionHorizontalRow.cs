using Client;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>Up to three missions side by side.</summary>
public sealed class MissionHorizontalRow : Cell
{
    [Field] List<MissionRowDetails> m_missionRowTemplate = [];

    /// <summary>Explains golden missions. Shown among the daily missions, if the row has room for it.</summary>
    [Field] Node m_info = null!;

    public void SetRowData(MissionPopup popup, IReadOnlyList<IMission> items, bool isDaily)
    {
        m_info.Active = isDaily && items.Count < m_missionRowTemplate.Count;
        foreach (var (i, card) in m_missionRowTemplate.Index())
        {
            card.Node.Active = i < items.Count;
            if (i < items.Count) card.SetMissionInfo(popup, items[i]);
        }
    }
}
