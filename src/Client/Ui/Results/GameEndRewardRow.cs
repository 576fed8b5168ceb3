using System.Collections;
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Lists rewards on a receipt that is printed line by line, and torn off before the next receipt.</summary>
public sealed class GameEndRewardRow : Component
{
    const float kHeaderHeight = 142, kRowHeight = 66, kLowRowHeight = 56, kPrintTime = 0.25f, kLineInterval = 0.35f, kTearTime = 0.3f;
    const float kTearAngle = -12, kTearDistance = 900;
    const int kMaxHighRows = 3;

    [Field] Template m_rewardInfoPrefab = null!, mPlainRow = null!;
    [Field] Label m_rewardHeaderTxt = null!;
    [Field] Image m_rewardHeaderIcon = null!;

    readonly List<Node> mRows = [];
    float m_cellDuration = kPrintTime, m_itemDuration = kLineInterval;
    float mStartY;

    public bool IsPrinted => mRows.Count > 0;

    /// <summary>True once the player has pressed SKIP: <see cref="ChangeTweenDuration"/> has then set the durations to 0.</summary>
    bool IsSkipped => m_cellDuration <= 0;

    protected override void OnCreated()
    {
        mStartY = Rect.Position.Y;
        Clear();
    }

    /// <summary>Sets the seconds that a line takes to print, and the seconds between two lines. With 0 everything appears at once.</summary>
    public void ChangeTweenDuration(float cellDuration, float itemDuration)
    {
        m_cellDuration = cellDuration;
        m_itemDuration = itemDuration;
    }

    /// <param name="icon">Icon of what was paid, such as gold or experience.</param>
    public IEnumerator ShowRewardInfo(string header, Sprite headerIcon, IReadOnlyList<(string For, int Earned)> rows, Sprite icon) =>
        Print(header, headerIcon, m_rewardInfoPrefab, rows.Count, (row, index) => row.Get<ProfileStatsRow>()!
            .SetPlayerProfileStatsRow(rows[index].For, rows[index].Earned.ToString(CultureInfo.InvariantCulture), icon, m_cellDuration));

    /// <summary>Prints lines that show experience and gold side by side.</summary>
    public IEnumerator ShowPlainRows(string header, Sprite headerIcon, IReadOnlyList<(string For, string Experience, string Gold)> rows) =>
        Print(header, headerIcon, mPlainRow, rows.Count, (row, index) => row.Get<PlainRewardRow>()!
            .SetRowHdrAndValue(rows[index].For, rows[index].Experience, rows[index].Gold));

    IEnumerator Print(string header, Sprite headerIcon, Template rowTemplate, int count, Action<Node, int> fill)
    {
        m_rewardHeaderTxt.Text = header;
        m_rewardHeaderIcon.Sprite = headerIcon;
        float rowHeight = count > kMaxHighRows ? kLowRowHeight : kRowHeight;
        Rect.SizeTo(x: null, kHeaderHeight, m_cellDuration);
        yield return Wait.Seconds(m_cellDuration);
        for (int index = 0; index < count; index++)
        {
            var row = rowTemplate.Make(Node);
            row.Rect!.Position += new Vector2(0, -index * rowHeight);
            fill(row, index);
            mRows.Add(row);
            QZ_SoundManager.Instance.PlayAudioClip("Vault_Notch");
            Rect.SizeTo(x: null, kHeaderHeight + (index + 1) * rowHeight, m_cellDuration);
            yield return Wait.Seconds(m_itemDuration);
        }
    }

    /// <summary>Moves the receipt up and away, and clears it.</summary>
    public IEnumerator TearOff()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        float slideTime = IsSkipped ? 0 : kTearTime;
        Node.TurnTo(kTearAngle, slideTime);
        yield return Rect.SlideTo(x: null, mStartY + kTearDistance, slideTime).With(Ease.InBack);
        Clear();
    }

    void Clear()
    {
        foreach (var row in mRows) row.Destroy();
        mRows.Clear();
        Node.Angle = 0;
        Rect.Position = Rect.Position with { Y = mStartY };
        Rect.SizeDelta = Rect.SizeDelta with { Y = 0 };
    }
}
