/*
 * Drives a viewer for skeletons: the dropdowns of DemoAvatarUIController hold the choice, and
 * currentSkeleton shows it. A change of the chosen skeleton leads to ShowChosen, which stops what
 * is running, refills the lists and shows the first skin. AnimateAll and SetAllSkeletonSkins run
 * as routines over many frames. Both stop earlier routines before they start, and mShow keeps the
 * latest one for the Stop button. An index in the skeleton dropdown is also the index in
 * SkeletonAssets, so both must keep the same order.
 */
using System.Collections;
using System.Globalization;
using Tarsel.Logging;

namespace Client;

/// <summary>Shows skeletons with all their skins and animations.</summary>
public sealed class DemoAvatarController : Component
{
    const float kSecondsPerSkin = 2;

    [Field] Skeleton currentSkeleton = null!;
    /// <summary>The skeletons to choose from. An empty list stands for all skeletons of the game.</summary>
    [Field] List<SkeletonData> SkeletonAssets = [];
    [Field] DemoAvatarUIController UIController = null!;
    [Field] Color skeletonColor = Color.White;
    [Field] Color shadowColor = Color.White;
    [Field] Color highlightColor = Color.White;

    Routine? mShow;

    static readonly string[] sColoredParts = ["base", "shadow", "highlight"];

    /// <summary>
    /// Null if the index lies outside the list, such as when there are no skeletons at all.
    /// </summary>
    SkeletonData? Chosen => SkeletonAssets.ElementAtOrDefault(UIController.SkeletonList.Index);

    protected override void OnFirstFrame()
    {
        // The ordinal sort gives the same order in every language of the device. The options below
        // are made from this list, so option 2 is SkeletonAssets[2].
        if (SkeletonAssets.Count == 0) SkeletonAssets = [.. Content.GetAll<SkeletonData>(folder: "").OrderBy(rig => rig.Name, StringComparer.Ordinal)];
        if (SkeletonAssets.Count > 0) UIController.SkeletonList.Options = SkeletonAssets.ConvertAll(rig => rig.Name);
        UIController.SkeletonList.Changed += _ => ShowChosen();
        // The handler only covers later changes, so the first skeleton is shown from here.
        ShowChosen();
    }

    /// <summary>
    /// Checked in each frame because a show also ends by itself, after its last clip or skin. mShow
    /// isn't cleared then, so IsRunning decides.
    /// </summary>
    protected override void OnFrame() => UIController.mStop.Interactable = mShow is { IsRunning: true };

    /// <summary>Plays all animations once, one after the other.</summary>
    public void AnimateAll()
    {
        StopAllProcess();
        mShow = Run(PlayAll());
    }

    public void PlaySingleAnimation()
    {
        var list = UIController.AnimationList;
        if (list.Options.Count > 0) Play(list.Options[list.Index], list.Index);
    }

    /// <summary>Lists the animations of the shown skeleton.</summary>
    public void GetAllAnimationClips() => Fill(UIController.AnimationList, currentSkeleton.Data?.Clips);

    /// <summary>Lists the skins of the chosen skeleton, and chooses the first one.</summary>
    public void GetSkins() => Fill(UIController.SkinList, Chosen?.Skins);

    public void SetAllSkeletonSkins()
    {
        StopAllProcess();
        mShow = Run(ShowAllSkins());
    }

    /// <summary>Shows the chosen skeleton in the chosen skin.</summary>
    public void SetSkeletonData() => Show(Chosen, UIController.SkinList.Options.ElementAtOrDefault(UIController.SkinList.Index));

    public void StopAllProcess() => StopRoutines();

    /// <summary>
    /// Next(n) gives 0 to n - 1, so each skeleton can come up, but the list must not be empty.
    /// </summary>
    public SkeletonData GetRandomSkeletonAssset() => SkeletonAssets[App.Random.Next(SkeletonAssets.Count)];

    /// <summary>Chooses a random skeleton.</summary>
    public void ShowRandom() => UIController.SkeletonList.Index = SkeletonAssets.IndexOf(GetRandomSkeletonAssset());

    public static int GetAnimationClipCount(SkeletonData asset) => asset.Clips.Length;

    public int GetSlotCount() => currentSkeleton.Slots.Length;

    /// <summary>Shows and logs the names of the slots.</summary>
    public void GetSlotNames()
    {
        string[] names = [.. currentSkeleton.Slots.Select(slot => slot.Name)];
        DebugLogger.Log($"Slot Count {names.Length}");
        foreach (string name in names) DebugLogger.Log($"Slot Name {name}");
        // Puts a comma before each name, so the slots "arm" and "leg" give ",arm,leg".
        DebugLogger.Log($"Slot Final {string.Concat(names.Select(name => "," + name))}");
        UIController.mSlotNames.Text = string.Join("  ", names);
    }

    public void SetSlotColors()
    {
        // Pairs the parts with the colors by position. The comparison is case-sensitive, and the
        // last match wins: a slot "base_shadow" gets skeletonColor first, then shadowColor.
        foreach (var slot in currentSkeleton.Slots)
            foreach (var (part, color) in sColoredParts.Zip([skeletonColor, shadowColor, highlightColor]))
                if (slot.Name.Contains(part, StringComparison.Ordinal)) slot.Tint = color;
    }

    void ShowChosen()
    {
        // The order matters: a running show would go on changing the skeleton, SetSkeletonData
        // reads the skin list that GetSkins fills, and GetAllAnimationClips reads the data that
        // SetSkeletonData assigns.
        StopAllProcess();
        GetSkins();
        SetSkeletonData();
        GetAllAnimationClips();
        if (currentSkeleton.Data is not { } rig) return;
        UIController.animationCount.Text = $"{GetAnimationClipCount(rig)}";
        UIController.slotCount.Text = $"{GetSlotCount()}";
        UIController.mSlotNames.Text = "";
        UIController.mWearAll.Interactable = rig.Skins.Length > 1;
        // Uses the same test as SetSlotColors, so the button is enabled only if some slot would
        // take a color.
        UIController.mDye.Interactable = Array.Exists(currentSkeleton.Slots, slot => Array.Exists(sColoredParts, slot.Name.Contains));
    }

    void Show(SkeletonData? rig, string? skin)
    {
        currentSkeleton.Clear();
        currentSkeleton.Data = rig;
        currentSkeleton.Skin = skin ?? "";
        currentSkeleton.Reset();
    }

    IEnumerator PlayAll()
    {
        foreach (var (index, name) in (currentSkeleton.Data?.Clips ?? []).Index())
        {
            Play(name, index);
            // Waits for the length of the clip before the next one starts. Without data the loop
            // has no clips and doesn't get here.
            yield return Wait.Seconds(currentSkeleton.Data!.LengthOf(name));
        }
    }

    IEnumerator ShowAllSkins()
    {
        // Kept for the whole run, so that all skins come from one skeleton. Five skins take 5 * 2
        // = 10 seconds.
        var rig = Chosen;
        foreach (string skin in rig?.Skins ?? [])
        {
            Show(rig, skin);
            SetSlotColors();
            yield return Wait.Seconds(kSecondsPerSkin);
        }
    }

    void Play(string name, int index)
    {
        currentSkeleton.Play(track: 0, name, loop: false);
        UIController.currentAnimationName.Text = name;
        // Rounds to at most two decimals: 1.256 becomes "1.26", and 2 stays "2".
        UIController.currentAnimationDuration.Text = (currentSkeleton.Data?.LengthOf(name) ?? 0).ToString("0.##", CultureInfo.InvariantCulture);
        UIController.currentAnimationNumber.Text = $"{index}";
    }

    static void Fill(DropDown list, string[]? names)
    {
        // Goes back to the first entry before the names are replaced, since an old index of 7
        // wouldn't fit a new list of 3.
        list.Index = 0;
        list.Options = [.. names ?? []];
    }
}
