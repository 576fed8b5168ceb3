/*
 * Hatches a list of pods, one screen per pod. HatchPod asks the pet manager to hatch the first pod
 * and, on success, queues the screen with the new pet and the remaining pods, which OnPush reads
 * back while it resets the view. The pod is thus hatched before the egg is tapped; the tap only
 * starts Crack, which plays the animation, calls Reveal and then offers the button to go on. Close
 * hands the remaining pods to HatchPod again or, after the last one, updates the equipped pet and
 * the shop.
 */
using System.Collections;
using QZ_MiniTasks;
using VelMora.Core;
using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>Hatches a pod: the player taps it, it cracks, and the new pet appears.</summary>
public sealed class PodHatchingScript : PopUp
{
    const string eggCrackAnimation = "EggCrack";
    const float kCrackDelay = 0.2f, kFlashFadeTime = 2, kFlashTime = 0.5f, kHandTime = 0.75f, kSlideTime = 0.5f, kButtonDelay = 1.2f;
    const int kSortValue = 99;

    static readonly string[] petCommonMsgList = ["Woof Woof! Who let the dogs out", "Don’t worry , I don’t bite!", "I love treats!", "A paw-some suprise!"];

    [Field] Button bgBtn = null!;
    [Field] Button closeBtn = null!;
    [Field] Button mNext = null!;
    [Field] GradientEffect bgGradient = null!;
    [Field] Panel bgHeader = null!;
    [Field] Label headerTxt = null!;
    [Field] Label infoTxt = null!;
    [Field] Node handObj = null!;
    [Field] Node mWaiting = null!;
    [Field] Node mCheering = null!;
    [Field] Image m_rarityAnime_Icon = null!;
    [Field] Node egg = null!;
    [Field] Node mShells = null!;
    [Field] Animator eggAnimation = null!;
    [Field] Image egg_hatch_overlay = null!;
    [Field] Node petparticle = null!;
    [Field] PetUIController mPet = null!;
    [Field] Node petInfo_Rect = null!;
    [Field] Label petInfo_Txt = null!;
    [Field] PetNameField petName_Rect = null!;
    [Field] PodPurchaseView podPurchaseView = null!;

    PodData podData = null!;
    PetData petData = null!;

    /// <summary>The pods that are hatched after this one.</summary>
    List<PodData> podDataList = [];
    /// <summary>
    /// Both flags are cleared only in OnPush, so an egg cracks once per push and Close does its
    /// work once per push.
    /// </summary>
    bool isCrackPlayingAnimation, mIsClosing;

    static IPetManager Pets => GameManager.GetInstance().PlayerPetManager!;

    /// <summary>Hatches the first pod and shows the pet. The other pods follow one by one. If one fails to hatch, the player keeps it and the rest.</summary>
    /// <param name="done">Receives whether the first pod has hatched.</param>
    public static void HatchPod(List<PodData> pods, Action<bool>? done = null)
    {
        // With no pods there is no request and no loading screen; the caller just hears false.
        if (pods.Count == 0)
        {
            done?.Invoke(false);
            return;
        }
        UIManager.Instance.PushLoadingScreen(isScene: false);
        Pets.HatchPetPod(pods[0], response =>
        {
            // Popped before the outcome is looked at, so success and failure both balance the push
            // made before the request.
            UIManager.Instance.PopLoadingScreen();
            // A failed request and an id that yields no pet both end as null, and so lead to the
            // same notice and to false for the caller.
            var pet = response.IsSuccess ? Pets.GetPet(response.Response!.First().id) : null;
            // The rest excludes the pod just hatched: three pods leave two, and a single pod
            // leaves an empty list, which marks the last screen.
            if (pet != null) Open(pods[0], pet, pods.GetRange(1, pods.Count - 1));
            else QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("POD_NOT_HATCHED"));
            done?.Invoke(pet != null);
        });
    }

    static void Open(PodData pod, PetData pet, List<PodData> rest) => UIManager.Instance.QueuePush(ScreenId.PodHatchingScreen, new()
    {
        ["podData"] = pod.Id,
        ["petData"] = pet.Id,
        ["r_List"] = rest,
        ["sort"] = kSortValue,
    });

    public override void OnSetup()
    {
        bgBtn.Tapped += OnEggTapped;
        // Both buttons lead to Close, so the close button does not cancel the remaining pods but
        // goes on to the next one.
        closeBtn.Tapped += Close;
        mNext.Tapped += Close;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        if (data.TryGet("sort", out int sort) && sort > 0) UIManager.Instance.SetScreenSortValue(id, sort);
        podData = Pets.GetPodData(data.Get<string>("podData"))!;
        petData = Pets.GetPet(data.Get<string>("petData"))!;
        data.TryGet("r_List", out List<PodData>? rest);
        // Without a list this counts as the last pod.
        podDataList = rest ?? [];
        isCrackPlayingAnimation = false;
        mIsClosing = false;
        Node[] shownLater = [mShells, mCheering, petparticle, petInfo_Rect, petName_Rect.Node, mPet.Node, podPurchaseView.Node, closeBtn.Node, mNext.Node];
        foreach (var part in shownLater) part.Active = false;
        // The colours of the pod apply until Reveal replaces them with those of the pet, whose
        // rarity can differ.
        ShowRarity(podData.Rarity);
        headerTxt.Text = ScriptLocalization.Get(podData.Name).ToUpperInvariant();
        m_rarityAnime_Icon.Sprite = podData.BreedIcon;
        // The hand shrinks to three quarters and grows back, 0.75 seconds each way, without end;
        // Crack hides it.
        Tween.Row(handObj.ScaleTo(0.75f, 0.75f, kHandTime), handObj.ScaleTo(1, 1, kHandTime)).Loop(times: -1);
    }

    public override void OnPop() => PopFinished();

    void ShowRarity(string rarity)
    {
        bgGradient.Gradient = new() { Colors = [(0, IconManager.Instance.GetRairtyGredientColor(rarity)), (1, IconManager.Instance.GetRairtyColor(rarity))] };
        bgHeader.Tint(IconManager.Instance.GetRairtyGredientColor(rarity), IconManager.Instance.GetRairtyHeaderColor(rarity));
    }

    void OnEggTapped()
    {
        // The flag stays set after the animation has ended, so further taps cannot start a second
        // Crack.
        if (isCrackPlayingAnimation) return;
        isCrackPlayingAnimation = true;
        Run(Crack());
    }

    IEnumerator Crack()
    {
        infoTxt.Node.Active = handObj.Active = false;
        QZ_SoundManager.Instance.StopAllAudio();
        QZ_SoundManager.Instance.PlayAudioClip("Egg_Crack");
        yield return Wait.Seconds(kCrackDelay);
        eggAnimation.Play(eggCrackAnimation);
        yield return Wait.Seconds(eggAnimation.Duration);
        egg_hatch_overlay.Node.Active = true;
        egg_hatch_overlay.Alpha = 1;
        // The overlay stays opaque for 0.5 seconds and then fades for 2. Reveal runs right after
        // this line, so the egg is swapped for the pet while the flash is at full strength.
        egg_hatch_overlay.FadeTo(0, kFlashFadeTime).After(kFlashTime).OnEnd(() => egg_hatch_overlay.Node.Active = false);
        Reveal();
        // The close button is active since Reveal, so the player can leave during this wait.
        yield return Wait.Seconds(kButtonDelay);
        mNext.Node.Active = true;
        // Offered only on the last screen: CloseAndHatch goes on with just the list it is given,
        // so a purchase made earlier would drop the pods still waiting.
        if (podDataList.Count == 0) podPurchaseView.Init(podData, CloseAndHatch);
    }

    void Reveal()
    {
        MenuMusic.Resume();
        QZ_SoundManager.Instance.PlayAudioClip("Pet_Spawn");
        bgBtn.Node.Active = egg.Active = mWaiting.Active = false;
        mShells.Active = mCheering.Active = petparticle.Active = closeBtn.Node.Active = true;
        ShowRarity(petData.Rarity);
        headerTxt.Text = ScriptLocalization.Format("IT's A {0}", petData.Breed.ToUpperInvariant());
        mPet.Node.Active = true;
        mPet.Show(petData);
        mPet.Cheer();
        petInfo_Txt.Text = Greeting();
        petInfo_Rect.Active = true;
        // The message starts at zero size and pops up after half a second, together with the name
        // field.
        petInfo_Rect.Scale = Vector2.Zero;
        petInfo_Rect.ScaleTo(1, 1, kSlideTime).With(Ease.OutBack).After(kSlideTime);
        petName_Rect.Node.Active = true;
        petName_Rect.Show(petData);
        // The target must be read before the field is moved. A field 120 high starts at Y -120 and
        // slides back to where the layout had it; X is left alone.
        var position = petName_Rect.Rect.Position;
        petName_Rect.Rect.Position = position with { Y = -petName_Rect.Rect.Size.Y };
        petName_Rect.Rect.SlideTo(x: null, position.Y, kSlideTime).With(Ease.OutBack).After(kSlideTime);
    }

    /// <summary>Returns the pet's message. If the player could exchange pets of this kind for pods and keep one, returns a hint about that instead.</summary>
    string Greeting()
    {
        int owned = Pets.GetPlayerPetDetails(petData.Id)?.quantity ?? 0;
        var rate = Pets.GetPodsForExchange(petData).FirstOrDefault()?.GetExchangeData(petData);
        // The comparison is strict so that one pet remains after an exchange: at a rate of 3,
        // owning 3 gives a normal greeting and owning 4 gives the hint.
        if (rate != null && owned > rate.InputQuantity) return ScriptLocalization.Format("SPARE_PET", owned, rate.InputQuantity);
        // An empty list of own messages counts as none, so the random index below has something to
        // pick from.
        string[] messages = petData.MessageOptions is { Length: > 0 } own ? own : petCommonMsgList;
        return ScriptLocalization.Get(messages[App.Random.Next(messages.Length)]);
    }

    /// <summary>Hatches the next pod. After the last one, selects the new pet in an open pet shop, and equips it if the player has none equipped.</summary>
    void Close()
    {
        // A second tap would otherwise hatch the remaining pods twice.
        if (mIsClosing) return;
        mIsClosing = true;
        if (podDataList.Count > 0)
        {
            CloseAndHatch(podDataList);
            return;
        }
        // The screen closes without waiting for the update; the two change events follow only when
        // its callback runs.
        if (Pets.GetCurrentEquippedPet() == null)
            GameManager.GetInstance().UpdatePet(petData.Id, _ =>
            {
                PetShopUIAction.OnPetChange?.Invoke();
                QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
            });
        PetShopUIAction.OnPetShopTabChange?.Invoke(PetShopTab.ePet, petData.Id);
        UIManager.Instance.CloseScreenById(id.name);
    }

    void CloseAndHatch(List<PodData> pods)
    {
        // Closed first, because HatchPod ends by queueing a hatching screen again. That screen
        // gets the next pod and a list shorter by one, which is how the chain comes to an end.
        UIManager.Instance.CloseScreenById(id.name);
        HatchPod(pods);
    }
}
