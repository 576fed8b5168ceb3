using System.Collections;
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>A receipt that comes out of the till line by line, and is torn off when the next one is due.</summary>
public sealed class GameEndRewardRow : Component
{
    const float kHead = 142, kRow = 66, kLowRow = 56, kPrint = 0.25f, kBetween = 0.35f, kTear = 0.3f, kTornUp = 900;
    const int kHighRows = 3;

    [Field] Template m_rewardInfoPrefab = null!, mPlainRow = null!;
    [Field] Label m_rewardHeaderTxt = null!;
    [Field] Image m_rewardHeaderIcon = null!;

    readonly List<Node> mRows = [];
    float m_cellDuration = kPrint, m_itemDuration = kBetween;
    float mStands;

    public bool IsPrinted => mRows.Count > 0;

    protected override void OnCreated()
    {
        mStands = Rect.Position.Y;
        Clear();
    }

    /// <summary>Whoever is in a hurry has it all at once.</summary>
    public void ChangeTweenDuration(float cellDuration, float itemDuration) => (m_cellDuration, m_itemDuration) = (cellDuration, itemDuration);

    /// <param name="icon">What is paid: gold, or experience.</param>
    public IEnumerator ShowRewardInfo(string header, Sprite headerIcon, IReadOnlyList<(string For, int Earned)> rows, Sprite icon) =>
        Print(header, headerIcon, m_rewardInfoPrefab, rows.Count, (row, index) => row.Get<ProfileStatsRow>()!
            .SetPlayerProfileStatsRow(rows[index].For, rows[index].Earned.ToString(CultureInfo.InvariantCulture), icon, m_cellDuration));

    /// <summary>Experience and gold side by side.</summary>
    public IEnumerator ShowPlainRows(string header, Sprite headerIcon, IReadOnlyList<(string For, string Experience, string Gold)> rows) =>
        Print(header, headerIcon, mPlainRow, rows.Count, (row, index) => row.Get<PlainRewardRow>()!
            .SetRowHdrAndValue(rows[index].For, rows[index].Experience, rows[index].Gold));

    IEnumerator Print(string header, Sprite headerIcon, Template look, int count, Action<Node, int> fill)
    {
        m_rewardHeaderTxt.Text = header;
        m_rewardHeaderIcon.Sprite = headerIcon;
        float line = count > kHighRows ? kLowRow : kRow;
        Rect.SizeTo(null, kHead, m_cellDuration);
        yield return Wait.Seconds(m_cellDuration);
        for (int index = 0; index < count; index++)
        {
            var row = look.Make(Node);
            row.Rect!.Position += new Vector2(0, -index * line);
            fill(row, index);
            mRows.Add(row);
            QZ_SoundManager.Instance.PlayAudioClip("Vault_Notch");
            Rect.SizeTo(null, kHead + (index + 1) * line, m_cellDuration);
            yield return Wait.Seconds(m_itemDuration);
        }
    }

    /// <summary>Up and away.</summary>
    public IEnumerator TearOff()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        Node.TurnTo(-12, kTear);
        yield return Rect.SlideTo(null, mStands + kTornUp, m_cellDuration > 0 ? kTear : 0).With(Ease.InBack);
        Clear();
    }

    void Clear()
    {
        foreach (var row in mRows) row.Destroy();
        mRows.Clear();
        Node.Angle = 0;
        Rect.Position = Rect.Position with { Y = mStands };
        Rect.SizeDelta = Rect.SizeDelta with { Y = 0 };
    }
}
