namespace Client;

/// <summary>One stretch of the track with its sign and what stands beside it.</summary>
public sealed class HeroProgressionElement : BaseCellView
{
    const float kMajorMin = 0.98f, kMajorMax = 1.05f, kMinorMin = 1.15f, kMinorMax = 1.3f, kOptionMin = 0.96f, kOptionMax = 1.04f, kPulse = 0.5f;

    [Field] HeroProgressionItem m_item = null!;
    [Field] OptionUpgrade m_option1 = null!;
    [Field] OptionUpgrade m_option2 = null!;
    [Field] Node silder = null!;
    [Field] Node m_minor = null!;
    [Field] Node m_major = null!;
    [Field] Image mSleepers = null!;
    [Field] Node mBalloon = null!;

    public void Init(UpgradeRow row, bool optionSwitch, bool doUnlockAnimation, Action<UpgradeRow, UpgradeTreeNodeData> onTap)
    {
        mSleepers.Sprite = Content.Get<Sprite>(row.Node.IsMajor ? "path_rail_major" : "path_rail_minor");
        SetSilderValue(row.Progress);
        m_item.SetRewardInfo(row, doUnlockAnimation, () => onTap(row, row.Node));
        ScaleReset();
        if (row.IsCurrent && !row.Node.IsMajor) HeroLook.Pulse(m_minor, kMinorMin, kMinorMax, kPulse);
        else if (row.IsCurrent && m_item.HasTokens) HeroLook.Pulse(m_major, kMajorMin, kMajorMax, kPulse);
        SetOptionUpgrade(row, optionSwitch, onTap);
    }

    /// <summary>The track lies golden as far as the hero has come.</summary>
    public void SetSilderValue(float share) => silder.Rect!.AnchorMax = new(share, 1);

    void ScaleReset()
    {
        Tween.StopAll(m_minor);
        Tween.StopAll(m_major);
        m_minor.Scale = m_major.Scale = Vector2.One;
    }

    /// <summary>Two extras stand above and below; a single one takes turns.</summary>
    void SetOptionUpgrade(UpgradeRow row, bool optionSwitch, Action<UpgradeRow, UpgradeTreeNodeData> onTap)
    {
        var extras = row.Extras;
        Show(m_option1, extras.Count > 1 || (extras.Count == 1 && optionSwitch) ? extras[0] : null);
        mBalloon.Active = m_option1.Node.Active;
        Show(m_option2, extras.Count > 1 ? extras[^1] : extras.Count == 1 && !optionSwitch ? extras[0] : null);

        void Show(OptionUpgrade slot, UpgradeTreeNodeData? extra)
        {
            slot.Node.Active = extra is not null;
            Tween.StopAll(slot.Node);
            slot.Node.Scale = Vector2.One;
            if (extra is null) return;
            slot.Init(extra, row.Hero, row.IsClaimed, () => onTap(row, extra));
            if (slot.IsOpen) HeroLook.Pulse(slot.Node, kOptionMin, kOptionMax, kPulse);
        }
    }
}
