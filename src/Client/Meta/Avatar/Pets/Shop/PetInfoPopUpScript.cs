/*
 * Fills a popup with the data of one pet and lets the player compare its powers by mode. Open
 * passes the pet's id to the screen, and OnPush finds the pet, fills the fixed texts and gives the
 * tab group a callback. ShowTabs then waits for the tabs, shows those of the pet's modes and
 * selects one, which leads to SetPowerInfo. That method rewrites the five power lines for the
 * chosen mode and animates the visible ones. They all read petData, so OnPush must set it first.
 */
using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Describes a pet: name, breed, rarity, and its powers in each mode.</summary>
public sealed class PetInfoPopUpScript : PopUp
{
    /// <summary>
    /// The interval is shorter than the time of one stamp, so the lines overlap: five of them end 4
    /// × 0.06 + 0.2 = 0.44 after the first one starts.
    /// </summary>
    const float kStampScale = 1.5f, kStampTime = 0.2f, kStampInterval = 0.06f;

    /// <summary>Number of tabs: one for each mode in which pets can use powers, in the order of <see cref="GameMode"/>, which counts from 1.</summary>
    const int kTabCount = 3;

    [Field] Panel bg = null!;
    [Field] Button closeBtn = null!;
    [Field] Panel mRibbon = null!;
    [Field] Label headerTxt = null!;
    [Field] Label petNameTxt = null!;
    [Field] Label petBreedTxt = null!;
    [Field] Panel mRarity = null!;
    [Field] Label petRarityTxt = null!;
    [Field] PetUIController mPet = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] PetPowerScript shiledPower = null!;
    [Field] PetPowerScript killPower = null!;
    [Field] PetPowerScript speedPower = null!;
    [Field] PetPowerScript visionPower = null!;
    [Field] PetPowerScript autoTaskPower = null!;

    /// <summary>
    /// Set by OnPush before the tab callback is registered; not valid earlier.
    /// </summary>
    PetData petData = null!;

    static IPetManager Pets => GameManager.GetInstance().PlayerPetManager!;

    public static void Open(PetData pet) => UIManager.Instance.QueuePush(ScreenId.PetInfoPopUpId, new() { ["pet"] = pet.Id });

    public override void OnSetup() => closeBtn.Tapped += () => UIManager.Instance.CloseScreenById(id.name);

    public override void OnPush(Data data)
    {
        PushFinished();
        // A missing or unknown id falls back to the first pet of the catalogue, which must
        // therefore not be empty.
        petData = Pets.GetPet(data.Get<string>("pet")) ?? Pets.GetAllPets()[0];
        bg.Color = IconManager.Instance.GetRairtyColor(petData.Rarity);
        // The terms for rarities are in upper case, so "free" is looked up as "FREE".
        var rarity = ScriptLocalization.Get(petData.Rarity.ToUpperInvariant());
        mRibbon.ShowRarity(petData.Rarity);
        mRarity.ShowRarity(petData.Rarity);
        headerTxt.Text = ScriptLocalization.Format("{0} GRADE POWERS", rarity);
        // Players choose this name, and labels read tags such as color, so the name is escaped
        // before it is shown.
        petNameTxt.Text = Label.Escape(Pets.GetPlayerPetDetails(petData.Id)?.data?.name ?? "").ToUpperInvariant();
        petBreedTxt.Text = petData.Breed.ToUpperInvariant();
        petRarityTxt.Text = rarity;
        mPet.Show(petData, Pets.IsPetOwned(petData.Id));
        // Tabs count from 0 and modes from 1, so tab 0 shows mode 1. The callback must be in place
        // before ShowTabs selects a tab, since that selection fills the power lines.
        m_tabGroup.Init((index, _) => SetPowerInfo((GameMode)(index + 1)));
        Run(ShowTabs());
    }

    public override void OnPop() => PopFinished();

    /// <summary>Shows the tabs of the pet's modes, a frame after all tabs have registered. They do so in their first frame.</summary>
    IEnumerator ShowTabs()
    {
        while (m_tabGroup.GetTabCount() < kTabCount) yield return null;
        yield return null;
        // A pet with the modes 1 and 3 gets tabs 0 and 2, and tab 1 is hidden.
        for (int i = 0; i < m_tabGroup.GetTabCount(); i++) m_tabGroup.ShowTab(i, petData.GameModePowerIndex.Contains(i + 1));
        // Otherwise, selecting the tab that is already selected would do nothing.
        m_tabGroup.ResetTab();
        // Takes the mode listed first, not the lowest: 3, 1 opens tab 2. If the pet lists no
        // modes, no tab is selected.
        if (petData.GameModePowerIndex is [var firstMode, ..]) m_tabGroup.SelectTab(firstMode - 1);
    }

    /// <summary>
    /// Builds the texts of all five lines, even for powers that the pet lacks. The local Show then
    /// decides by the strength which lines appear.
    /// </summary>
    void SetPowerInfo(GameMode mode)
    {
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        // Changes only words and, in PetPowerScript, the kill icon. The strengths depend on the
        // mode itself.
        bool isPrison = MatchTraits.Of(mode).Hunters == HunterKind.Cops;
        Show(shiledPower, PetPowerType.Shield,
            ScriptLocalization.Format("SHIELD_INFO", Highlight(Value(PetPowerType.Shield))),
            ScriptLocalization.Format("Stay protected from devil for {0} seconds", Value(PetPowerType.Shield)));
        string killInfo = isPrison ? "SUPER_CAPTURE_INFO" : "SUPER_KILL_INFO";
        string killUse = isPrison
            ? "Go on capturing robber without any cooldown for {0} seconds"
            : "Go on a killing spree for {0} seconds without any cooldowns";
        Show(killPower, PetPowerType.DevilKill,
            ScriptLocalization.Format(killInfo, Highlight(Value(PetPowerType.DevilKill))),
            ScriptLocalization.Format(killUse, Value(PetPowerType.DevilKill)));
        // The line depends on PumbleSpeed alone. A bonus for devils only adds to its texts.
        Show(speedPower, PetPowerType.PumbleSpeed,
            SpeedInfo(isPrison, Percent(PetPowerType.PumbleSpeed), Percent(PetPowerType.DevilSpeed)),
            ScriptLocalization.Get(SpeedUse(isPrison, alsoHunts: Power(PetPowerType.DevilSpeed) > 0)));
        // Without this bonus the second text stays empty instead of promising 0 percent.
        bool helpsDevil = Power(PetPowerType.DevilVision) > 0;
        Show(visionPower, PetPowerType.PumbleVision,
            ScriptLocalization.Format("PUMBLE_VISION_INFO", Highlight(Percent(PetPowerType.PumbleVision))),
            helpsDevil ? ScriptLocalization.Format("DEVIL_VISION_INFO", Percent(PetPowerType.DevilVision)) : "");
        Show(autoTaskPower, PetPowerType.AutoTaskCount,
            ScriptLocalization.Format("AUTO_TASK_INFO", Highlight(Value(PetPowerType.AutoTaskCount))),
            ScriptLocalization.Format("Pets complete {0} task automatically in {1} seconds",
                Value(PetPowerType.AutoTaskCount), Value(PetPowerType.AutoTaskTime)));
        // Must come after all lines have been set, because AnimateLines picks those that are
        // active.
        AnimateLines([shiledPower, killPower, speedPower, visionPower, autoTaskPower]);

        float Power(PetPowerType type) => Pets.GetPetPowerUpBasedOnType(type, petData, mode);
        string Value(PetPowerType type) => Number(Power(type));
        // Strengths of this sort are fractions: 0.125 becomes "12.5".
        string Percent(PetPowerType type) => Number(Power(type) * 100);

        // Hides the line first, so that one from the tab shown before doesn't stay when the pet
        // lacks the power in this mode.
        void Show(PetPowerScript line, PetPowerType type, string info, string use)
        {
            // If the pet has this power, line.SetPowerInfo shows the line again.
            line.Node.Active = false;
            if (Power(type) > 0) line.SetPowerInfo(info, use, type, mode);
        }
    }

    /// <summary>Text for the speed bonus of pumbles or robbers, followed by the one of devils or cops if they have any.</summary>
    static string SpeedInfo(bool isPrison, string pumblePercent, string devilPercent)
    {
        var first = ScriptLocalization.Format(
            isPrison ? "<color=#FFE742>Robber Speed - +{0}%  </color>" : "<color=#FFE742>Pumble Speed - +{0}%  </color>", pumblePercent);
        // The number is {1} in this text, so both numbers are passed.
        var second = isPrison ? "<color=#FFE742>Cop Speed - +{1}% </color>" : "<color=#FFE742>Devil Speed - +{1}% </color>";
        // Compares the rounded text, so this depends on the format of Number. A bonus of 0.04
        // percent becomes "0" and is left out.
        bool hasDevilBonus = devilPercent != "0";
        return hasDevilBonus ? $"{first}\n{ScriptLocalization.Format(second, pumblePercent, devilPercent)}" : first;
    }

    /// <summary>
    /// Returns a term that SetPowerInfo passes to ScriptLocalization.Get, so a changed sentence
    /// needs a matching term.
    /// </summary>
    static string SpeedUse(bool isPrison, bool alsoHunts) => (isPrison, alsoHunts) switch
    {
        (true, true) => "Move Faster for Few Seconds as Robber or Cop",
        (true, false) => "Move Faster for Few Seconds as Robber",
        (false, true) => "Move Faster for Few Seconds as Pumble or devil",
        (false, false) => "Move Faster for Few Seconds as Pumble",
    };

    /// <summary>
    /// The delay grows only with visible lines, so hidden ones leave no gap: three visible lines
    /// start at 0, 0.06 and 0.12.
    /// </summary>
    static void AnimateLines(IEnumerable<PetPowerScript> lines)
    {
        float delay = 0;
        foreach (var line in lines.Where(line => line.Node.Active))
        {
            line.Node.Scale = new(kStampScale);
            line.Node.ScaleTo(1, 1, kStampTime).After(delay);
            delay += kStampInterval;
        }
    }

    /// <summary>
    /// Keeps at most one decimal, with a point in every language: 12.34 becomes "12.3" and 5 stays
    /// "5".
    /// </summary>
    static string Number(float value) => MathF.Round(value, 1).ToString(CultureInfo.InvariantCulture);
    static string Highlight(string number) => $"<color=#FFE742><size=48>{number}</size></color>";
}
