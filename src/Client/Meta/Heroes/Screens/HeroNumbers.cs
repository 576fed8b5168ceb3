using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows a weapon with the hero's damage, health and speed, and what the next level adds to damage and health.</summary>
public sealed class HeroNumbers : Component
{
    const float kTurnTime = 0.1f, kCountTime = 1, kPulseScale = 1.05f;

    [Field] Label m_weaponName = null!;
    [Field] Label m_weaponHeader = null!;
    [Field] Image m_weaponIcon = null!;
    [Field] Node mSuperStar = null!;
    [Field] CustomButtonView m_weaponBtn = null!;
    [Field] Image mOtherWeapon = null!;
    [Field] Label m_ammoCount = null!;
    [Field] Label m_damage = null!;
    [Field] Label m_health = null!;
    [Field] Label m_speed = null!;
    [Field] Node m_damageGain = null!;
    [Field] Label m_damageGainTxt = null!;
    [Field] Node m_healthGain = null!;
    [Field] Label m_healthGainTxt = null!;
    [Field] float m_AnimtionDuration = 2;

    /// <summary>Slot of the weapon that is shown.</summary>
    int mSlot;

    public void SetCallbacks(Action onSwitch) => m_weaponBtn.Init(text: "", clip: "Weapon_Swap", onSwitch);

    public void SetWeaponInfo(IPlayerHero hero, bool isPrimary)
    {
        mSlot = isPrimary ? Gun.PrimarySlot : Gun.SuperSlot;
        var shown = hero.GetWeaponEquipment(mSlot);
        var other = hero.GetWeaponEquipment(isPrimary ? Gun.SuperSlot : Gun.PrimarySlot);
        m_weaponName.Text = ScriptLocalization.Get(shown.Name).ToUpperInvariant();
        m_weaponHeader.Text = ScriptLocalization.Get(isPrimary ? "WEAPON" : "SUPER WEAPON");
        m_weaponHeader.Color = Color.Parse(isPrimary ? "#7FD0FF" : "#D5AEFF")!.Value;
        mSuperStar.Active = !isPrimary;
        m_weaponIcon.Sprite = IconManager.Instance.GetIconSprite(shown.Image);
        m_weaponIcon.Material = HeroLook.LockedIf(!shown.IsOwned && !isPrimary);
        mOtherWeapon.Sprite = IconManager.Instance.GetIconSprite(other.Image);
        m_weaponBtn.SetBtnText(ScriptLocalization.Get(isPrimary ? "VIEW SUPER WEAPON" : "VIEW WEAPON"));
        SetHeroStatsUI(hero, shown);
    }

    /// <summary>Flips the weapon's icon like a card.</summary>
    public void Turn() => m_weaponIcon.Node.ScaleTo(0, 1, kTurnTime).Loop(times: 2, LoopKind.Back);

    public void SetHeroStatsUI(IPlayerHero hero, Gun gun)
    {
        m_ammoCount.Text = $"{HeroLook.Shots(gun)} x";
        m_damage.Text = HeroLook.Number(gun.WeaponStats?.GetStat(StatId.DAMAGE).Value ?? 0);
        m_health.Text = HeroLook.Number(hero.CharacterStats.GetStat(StatId.HEALTH).Value);
        m_speed.Text = HeroLook.Number(hero.CharacterStats.GetStat(StatId.SPEED).Value);
    }

    /// <summary>Shows by how many percent the next level increases damage and health. If <paramref name="next"/> is null, the percentages are hidden.</summary>
    public void ShowUpgradeValue(IPlayerHero current, IPlayerHero? next)
    {
        int damageGain = next is null ? 0 : HeroLook.Gain(Damage(current), Damage(next));
        int healthGain = next is null ? 0 : HeroLook.Gain(Health(current), Health(next));
        ShowGain(m_damageGain, m_damageGainTxt, damageGain);
        ShowGain(m_healthGain, m_healthGainTxt, healthGain);
    }

    /// <summary>Counts damage and health up to their new values.</summary>
    public void AnimateUpgradeState(IPlayerHero from, IPlayerHero to, Action onEnd)
    {
        StopStateAnimtion();
        // The counts end at the new values rounded down. After that, the screen shows them rounded to the nearest integer.
        Run(NumberCounter(start: (int)MathF.Round(Damage(from)), end: (int)Damage(to), m_damage, callback: null));
        Run(NumberCounter(start: (int)MathF.Round(Health(from)), end: (int)Health(to), m_health, onEnd));
    }

    /// <summary>Hides the gains, which the new values now include.</summary>
    void StopStateAnimtion()
    {
        Tween.StopAll(m_damageGain);
        Tween.StopAll(m_healthGain);
        m_damageGain.Active = m_healthGain.Active = false;
    }

    float Damage(IPlayerHero hero) => hero.GetWeaponEquipment(mSlot).WeaponStats?.GetStat(StatId.DAMAGE).Value ?? 0;
    static float Health(IPlayerHero hero) => hero.CharacterStats.GetStat(StatId.HEALTH).Value;

    void ShowGain(Node badge, Label text, int gain)
    {
        badge.Active = gain > 0;
        text.Text = $"+{gain}%";
        // The badge grows in the first half of each pulse, and shrinks in the second.
        if (gain > 0) HeroLook.Pulse(badge, from: 1, to: kPulseScale, time: m_AnimtionDuration / 2);
    }

    static IEnumerator NumberCounter(int start, int end, Label text, Action? callback)
    {
        // A routine begins at once. Without this pause, the callback could run before AnimateUpgradeState returns.
        yield return null;
        double begin = Clock.Now;
        int shown = start;
        while (shown < end && text.IsAlive())
        {
            double share = (Clock.Now - begin) / kCountTime;
            int value = Math.Min(end, start + (int)(share * (end - start)));
            if (value != shown) QZ_SoundManager.Instance.PlayBeside("Count_Tick");
            shown = value;
            text.Text = $"{shown}";
            yield return null;
        }
        callback?.Invoke();
    }
}
