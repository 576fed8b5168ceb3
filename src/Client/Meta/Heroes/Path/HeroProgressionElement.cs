namespace Client;

/// <summary>Section of the track on a hero's upgrade path, with the sign of an upgrade and the optional upgrades beside it.</summary>
public sealed class HeroProgressionElement : BaseCellView
{
    [Field] float m_majorMinAnimationvalue = 0.98f, m_majorMaxAnimationvalue = 1.05f;
    [Field] float m_minorMinAnimationvalue = 1.15f, m_minorMaxAnimationvalue = 1.3f;
    [Field] float m_optionMinAnimationvalue = 0.79f, m_optionMaxAnimationvalue = 0.81f;
    [Field] float m_animationDuration = 0.5f;
    [Field] float optionDefaultScale = 0.8f;
    [Field] HeroProgressionItem m_item = null!;

    /// <summary>The optional upgrade above the track.</summary>
    [Field] OptionUpgrade m_option1 = null!;

    /// <summary>The optional upgrade below the track.</summary>
    [Field] OptionUpgrade m_option2 = null!;
    [Field] Node silder = null!;
    [Field] CrateTutorialObject m_minor = null!;
    [Field] CrateTutorialObject m_major = null!;
    [Field] Image mSleepers = null!;

    /// <summary>The balloon that carries the upgrade above the track.</summary>
    [Field] Node mBalloon = null!;

    public void Init(UpgradeRow row, bool isOptionAbove, bool doUnlockAnimation, Action<UpgradeRow, UpgradeTreeNodeData> onTap)
    {
        mSleepers.Sprite = Content.Get<Sprite>(row.Node.IsMajor ? "path_rail_major" : "path_rail_minor");
        SetSilderValue(row.Progress);
        m_item.SetRewardInfo(row, doUnlockAnimation, () => onTap(row, row.Node));
        ScaleReset();
        SetTutorialIndex(row);
        // The next upgrade pulses. If it is a new level, the player must also have the tokens for it.
        if (row.IsCurrent && !row.Node.IsMajor) HeroLook.Pulse(m_minor.Node, m_minorMinAnimationvalue, m_minorMaxAnimationvalue, m_animationDuration);
        else if (row.IsCurrent && m_item.HasTokens) HeroLook.Pulse(m_major.Node, m_majorMinAnimationvalue, m_majorMaxAnimationvalue, m_animationDuration);
        SetOptionUpgrade(row, isOptionAbove, onTap);
    }

    /// <summary>Colours the track gold up to the given share of its length.</summary>
    public void SetSilderValue(float share) => silder.Rect!.AnchorMax = new(share, 1);

    void SetTutorialIndex(UpgradeRow row)
    {
        HeroTutorial.Mark(m_minor, row.Node.IsMajor ? null : row.TutorialStep);
        HeroTutorial.Mark(m_major, row.Node.IsMajor ? row.TutorialStep : null);
    }

    void ScaleReset()
    {
        Tween.StopAll(m_minor.Node);
        Tween.StopAll(m_major.Node);
        m_minor.Node.Scale = m_major.Node.Scale = Vector2.One;
    }

    /// <summary>Shows the optional upgrades: one above and one below the track, or a single one on the given side.</summary>
    void SetOptionUpgrade(UpgradeRow row, bool isOptionAbove, Action<UpgradeRow, UpgradeTreeNodeData> onTap)
    {
        bool hasTwo = row.Extras.Count > 1;
        var above = hasTwo || isOptionAbove ? row.Extras.FirstOrDefault() : null;
        var below = hasTwo || !isOptionAbove ? row.Extras.LastOrDefault() : null;
        Show(m_option1, above);
        mBalloon.Active = m_option1.Node.Active;
        Show(m_option2, below);

        void Show(OptionUpgrade slot, UpgradeTreeNodeData? upgrade)
        {
            slot.Node.Active = upgrade is not null;
            Tween.StopAll(slot.Node);
            slot.Node.Scale = new(optionDefaultScale);
            if (upgrade is null) return;
            slot.Init(upgrade, row.Hero, row.IsClaimed, () => onTap(row, upgrade));
            if (slot.IsOpen) HeroLook.Pulse(slot.Node, m_optionMinAnimationvalue, m_optionMaxAnimationvalue, m_animationDuration);
        }
    }
}
