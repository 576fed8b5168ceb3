using System.Collections;
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>What may hatch from a pod, and how likely that is.</summary>
public sealed class PodInfoPopUpScript : PopUp
{
    const float kShown = 3, kSlide = 0.5f, kAway = 620, kBar = 0.5f;

    [Field] Panel bg = null!;
    [Field] Button closeBtn = null!;
    [Field] Panel mRibbon = null!;
    [Field] Label headerTxt = null!;
    [Field] Label descTxt = null!;
    [Field] Label mPodName = null!;
    [Field] List<PodChanceLine> rarityFillerList = [];
    [Field] PetUIController mPet = null!;

    PodData podData = null!;

    static IPetManager Pets => GameManager.GetInstance().PlayerPetManager!;

    public static void Open(PodData pod) => UIManager.Instance.QueuePush(ScreenId.PodInfoPopUpId, new() { ["PodId"] = pod.Id });

    public override void OnSetup() => closeBtn.Tapped += () => UIManager.Instance.CloseScreenById(id.name);

    public override void OnPush(Data data)
    {
        PushFinished();
        podData = Pets.GetPodData(data.Get<string>("PodId")) ?? Pets.GetAllPods()[0];
        bg.Color = IconManager.Instance.GetRairtyColor(podData.Rarity);
        mRibbon.Style = "ribbon-" + podData.Rarity;
        var rarity = ScriptLocalization.Get(podData.Rarity.ToUpperInvariant());
        headerTxt.Text = ScriptLocalization.Format(podData.Rarity == Rarity.Legendary ? "{0} PET" : "{0} PET OR BETTER", rarity);
        descTxt.Text = ScriptLocalization.Format("Get the chance of obtaining a {0} or better rarity pet", rarity.ToLower(CultureInfo.CurrentCulture));
        mPodName.Text = ScriptLocalization.Get(podData.Name);
        var chances = podData.GetDistributionByRarity().ToList();
        for (int i = 0; i < rarityFillerList.Count; i++)
        {
            rarityFillerList[i].Node.Active = i < chances.Count;
            if (i < chances.Count) rarityFillerList[i].Show(chances[i].Key, chances[i].Value, kBar);
        }
        Run(ShowPets());
    }

    public override void OnPop() => PopFinished();

    /// <summary>One after the other walks past.</summary>
    IEnumerator ShowPets()
    {
        var pets = podData.Items.Select(item => Pets.GetPet(item.Id)).OfType<PetData>().ToList();
        var rect = mPet.Rect;
        float middle = rect.Position.X;
        for (int i = 0; pets.Count > 0; i = (i + 1) % pets.Count)
        {
            mPet.Show(pets[i]);
            yield return Wait.Seconds(kShown);
            if (pets.Count == 1) continue;
            mPet.PlayPetAnimation("walk", loop: true);
            yield return rect.SlideTo(middle - kAway, null, kSlide).With(Ease.InQuad);
            rect.Position = rect.Position with { X = middle + kAway };
            mPet.Show(pets[(i + 1) % pets.Count]);
            mPet.PlayPetAnimation("walk", loop: true);
            yield return rect.SlideTo(middle, null, kSlide).With(Ease.OutQuad);
        }
    }
}
