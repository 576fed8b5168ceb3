/*
 * Presents the contents of a pod with their chances. Open passes the pod's id; OnPush looks the
 * pod up, sets texts and colours, lets ShowChances fill the bars and starts ShowPets, an endless
 * coroutine that leads the pets through one display. Data with the id of a known crate takes the
 * ShowCrate branch instead, where ShowPrizes slides item icons past in a similar way.
 */
using System.Collections;
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows which pets can hatch from a pod, and the chance of each rarity. Could show the same for a crate, but no caller asks for one.</summary>
public sealed class PodInfoPopUpScript : PopUp
{
    const float kShowTime = 3, kSlideTime = 0.5f, kSlideDistance = 620, kBarTime = 0.5f;

    [Field] Panel bg = null!;
    [Field] Button closeBtn = null!;
    [Field] Panel mRibbon = null!;
    [Field] Label headerTxt = null!;
    [Field] Label descTxt = null!;
    [Field] Label mPodName = null!;
    [Field] List<PodChanceLine> rarityFillerList = [];
    [Field] PetUIController mPet = null!;

    /// <summary>Shows the items of a crate, in place of the pets.</summary>
    [Field] Image imgSpinnerItem = null!;

    /// <summary>Illustrates the powers of pets.</summary>
    [Field] Node mPowers = null!;

    PodData podData = null!;

    static IPetManager Pets => GameManager.GetInstance().PlayerPetManager!;

    public static void Open(PodData pod) => UIManager.Instance.QueuePush(ScreenId.PodInfoPopUpId, new() { ["PodId"] = pod.Id });

    public override void OnSetup() => closeBtn.Tapped += () => UIManager.Instance.CloseScreenById(id.name);

    public override void OnPush(Data data)
    {
        PushFinished();
        // A crate id that finds no crate falls through to the pod branch below.
        if (data.TryGet("CrateId", out string? crate) && GameManager.GetInstance().CrateManager?.GetCrate(crate) is { } found)
        {
            ShowCrate(found);
            return;
        }
        // An unknown pod id shows the first of all pods instead of failing.
        podData = Pets.GetPodData(data.Get<string>("PodId")) ?? Pets.GetAllPods()[0];
        bg.Color = IconManager.Instance.GetRairtyColor(podData.Rarity);
        mRibbon.ShowRarity(podData.Rarity);
        var rarity = ScriptLocalization.Get(podData.Rarity.ToUpperInvariant());
        // Legendary gets the text without "or better"; the other rarities promise at least their
        // own.
        headerTxt.Text = ScriptLocalization.Format(podData.Rarity == Rarity.Legendary ? "{0} PET" : "{0} PET OR BETTER", rarity);
        descTxt.Text = ScriptLocalization.Format("Get the chance of obtaining a {0} or better rarity pet", rarity.ToLower(CultureInfo.CurrentCulture));
        mPodName.Text = ScriptLocalization.Get(podData.Name).ToUpperInvariant();
        ShowChances([.. podData.GetDistributionByRarity()]);
        Run(ShowPets());
    }

    public override void OnPop() => PopFinished();

    void ShowCrate(CrateData crate)
    {
        bg.Color = IconManager.Instance.GetRairtyColor(crate.Rarity);
        mRibbon.ShowRarity(crate.Rarity);
        var rarity = ScriptLocalization.Get(crate.Rarity.ToUpperInvariant());
        headerTxt.Text = mPodName.Text = ScriptLocalization.Get(crate.Name).ToUpperInvariant();
        descTxt.Text = ScriptLocalization.Format("Get the chance of obtaining a {0} or better rarity Item", rarity.ToLower(CultureInfo.CurrentCulture));
        // Crate shares are fractions, while PodChanceLine expects percentages: 0.25 becomes 25.
        ShowChances([.. crate.ItemDistribution.Select(share => KeyValuePair.Create(share.Key, share.Value.Distribution * 100))]);
        var items = crate.ItemTypesInCrate.SelectMany(type => CustomizationUtil.GetPartsInfo(type, includeDefault: false)).ToList();
        mPet.Show(pet: null);
        mPowers.Active = false;
        imgSpinnerItem.Node.Active = items.Count > 0;
        // ShowPrizes picks from the list and takes remainders by its count, so it must not run on
        // an empty one.
        if (items.Count > 0) Run(ShowPrizes(items));
    }

    void ShowChances(List<KeyValuePair<string, float>> chances)
    {
        // The loop runs over the rows, not the chances. With five rows and three chances the last
        // two rows are hidden; chances beyond the number of rows are not shown.
        for (int i = 0; i < rarityFillerList.Count; i++)
        {
            rarityFillerList[i].Node.Active = i < chances.Count;
            if (i < chances.Count) rarityFillerList[i].Show(chances[i].Key, chances[i].Value, kBarTime);
        }
    }

    IEnumerator ShowPrizes(List<PartInfo> items)
    {
        var rect = imgSpinnerItem.Rect;
        float middle = rect.Position.X;
        // Starts at a random item and wraps around: of four items, a start at 2 gives 2, 3, 0, 1,
        // 2. The loop has no end of its own.
        for (int i = App.Random.Next(items.Count); ; i = (i + 1) % items.Count)
        {
            imgSpinnerItem.Sprite = IconManager.Instance.GetIconSprite(items[i].IconPath);
            // Each icon is placed 620 to the right, slides to the middle, rests for 3 seconds and
            // leaves to the left. The middle is read once before the loop, because the position
            // changes from here on.
            rect.Position = rect.Position with { X = middle + kSlideDistance };
            yield return rect.SlideTo(middle, y: null, kSlideTime).With(Ease.OutQuad);
            yield return Wait.Seconds(kShowTime);
            yield return rect.SlideTo(middle - kSlideDistance, y: null, kSlideTime).With(Ease.InQuad);
        }
    }

    /// <summary>Lets the pets of the pod walk past, one after the other.</summary>
    IEnumerator ShowPets()
    {
        // Items whose id yields no pet are dropped, so the list can be shorter than the pod's
        // contents, or empty.
        var pets = podData.Items.Select(item => Pets.GetPet(item.Id)).OfType<PetData>().ToList();
        var rect = mPet.Rect;
        float middle = rect.Position.X;
        if (pets.Count == 0) yield break;
        for (int i = 0; ; i = (i + 1) % pets.Count)
        {
            mPet.Show(pets[i]); // A pet that has just walked in stands still now.
            yield return Wait.Seconds(kShowTime);
            // A lone pet has nobody to make room for, so it stays in the middle and is merely
            // shown again every 3 seconds.
            if (pets.Count == 1) continue;
            mPet.PlayPetAnimation("walk", loop: true);
            yield return rect.SlideTo(middle - kSlideDistance, y: null, kSlideTime).With(Ease.InQuad);
            // The one display serves both pets: once the old pet has left on the left, it jumps to
            // the right side and takes on the next pet.
            rect.Position = rect.Position with { X = middle + kSlideDistance };
            // This is the pet that the next round starts with: for i = 2 of three pets, (2 + 1) %
            // 3 gives 0, the same index the loop then moves to.
            mPet.Show(pets[(i + 1) % pets.Count]);
            mPet.PlayPetAnimation("walk", loop: true);
            yield return rect.SlideTo(middle, y: null, kSlideTime).With(Ease.OutQuad);
        }
    }
}
