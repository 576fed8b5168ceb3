using System.Collections;
using QZ_MiniTasks;

namespace JB_MiniTasks.LocateTheCar;

/// <summary>Mini-game in which the player points a spotlight at the police car in a garage, or at the shaking players on a field.</summary>
public sealed class LTC_CarManager : QZMiniTaskBaseDetails
{
    const float kLightDelay = 1, kSearchTime = 1.5f, kCenterHeight = 40;
    static readonly Color sGreen = new(0, 1, 0), sRed = new(1, 0.2f, 0.2f);

    [Field] List<Color> CarData = [];
    [Field] List<LTC_Car> Cars = [], CopCars = [];
    [Field] Image Crosshair = null!;

    /// <summary>Ring that fills while the light rests on a car or player.</summary>
    [Field] Image mLooks = null!;
    [Field] LTC_Map Map = null!;
    [Field] Node Spotlight = null!;
    [Field] HintBanner HintBGImage = null!;
    [Field] SwipeHint mHint = null!;
    [Field] Sound SpotlightOn = null!, SpotlightOff = null!, NegativeFeedback = null!;
    [Field] Sound? BGAmbientMusic, CopSiren;

    /// <summary>Shows how many of the cars or players have been found; null if there is only one to find.</summary>
    [Field] Label? PlayerCounterText;
    [Field, Term] string mTask = "", mRight = "", mWrong = "";

    /// <summary>
    /// Clips of the cars or players to find, before and after they are found. A name that ends with "-" is completed by the side to which the car faces.
    /// </summary>
    [Field] string mWaits = "", mFound = "";
    [Field] bool mFoundLoops = true;

    /// <summary>The cars or players that are still to be found.</summary>
    readonly List<LTC_Car> mCopsCars = [];

    /// <summary>For each car or player to find, the hidden one whose place it has taken.</summary>
    readonly Dictionary<LTC_Car, LTC_Car> mReplaced = [];
    Routine? CarLocated;
    LTC_Car? mUnderLight;

    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;
    bool AreAllFound => mCopsCars.Count == 0;

    protected override void OnCreated()
    {
        foreach (var car in Cars.Concat(CopCars)) car.Callback = OnCarSpotlight;
        Map.Touched = mHint.Postpone;
    }

    protected override void OnEnabled()
    {
        mCopsCars.Clear();
        mCopsCars.AddRange(CopCars);
        Crosshair.Color = Color.White;
        Spotlight.Active = mLooks.Node.Active = false;
        this.After(kLightDelay, () =>
        {
            Sounds.PlayAudioClip(SpotlightOn);
            Spotlight.Active = true;
        });
        HintBGImage.Show(mTask, Color.White, delay: 1, duration: 2);
        if (BGAmbientMusic is not null) Sounds.PlayAudioClip(BGAmbientMusic, shouldUseSecondAudioSource: true, shouldLoop: true);
        Place();
        ShowCount();
    }

    protected override void OnDisabled() => Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);

    /// <summary>Hides some random cars or players. The ones that must be found take the places of the hidden ones.</summary>
    void Place()
    {
        var taken = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, Cars.Count), CopCars.Count);
        for (var i = 0; i < Cars.Count; i++)
        {
            Cars[i].Node.Active = !taken.Contains(i);
            if (CarData.Count > 0) Cars[i].Paint(CarData[App.Random.Next(CarData.Count)]);
        }
        for (var i = 0; i < CopCars.Count; i++)
        {
            var special = CopCars[i];
            var replaced = Cars[taken[i]];
            mReplaced[special] = replaced;
            special.Node.Position = replaced.Node.Position;
            special.Node.Active = true;
            special.Play(ClipFor(special, mWaits), loop: true);
        }
        Map.Initialize(Cars.Select(car => car.Node.Position + new Vector2(0, kCenterHeight)));
    }

    /// <summary>Adds "l" or "r" to a clip's name that ends with "-", so that the police car faces the same way as the car that it replaces.</summary>
    string ClipFor(LTC_Car special, string clip)
    {
        if (!clip.EndsWith('-')) return clip;
        bool facesLeft = mReplaced[special].Node.Scale.X < 0;
        return clip + (facesLeft ? "l" : "r");
    }

    void OnCarSpotlight(LTC_Car car, bool entered)
    {
        if (AreAllFound) return;
        // The light may reach the next car before it leaves the last one.
        if (!entered && car != mUnderLight) return;
        mUnderLight = entered ? car : null;
        Stop(CarLocated);
        Crosshair.Color = Color.White;
        Tween.StopAll(mLooks.Node);
        mLooks.Node.Active = entered;
        if (entered) CarLocated = Run(CarFound(car));
    }

    /// <summary>Fills the ring while the light rests on a car or player. Then shows whether it is one to find.</summary>
    IEnumerator CarFound(LTC_Car car)
    {
        mLooks.Fill = 0;
        yield return mLooks.FillTo(1, kSearchTime).With(Ease.Linear);
        mLooks.Node.Active = false;
        bool isRight = mCopsCars.Remove(car);
        if (!isRight)
        {
            Crosshair.Color = sRed;
            Sounds.PlayAudioClip(NegativeFeedback);
            HintBGImage.Show(mWrong, sRed, delay: 0, duration: 2);
            yield break;
        }
        ShowCount();
        Crosshair.Color = sGreen;
        HintBGImage.Show(mRight, sGreen, delay: 0, duration: 2);
        car.Play(ClipFor(car, mFound), mFoundLoops);
        if (!AreAllFound) yield break;
        Spotlight.Active = false;
        Map.CanScroll = false;
        Sounds.PlayAudioClip(SpotlightOff);
        Sounds.StopAudioClip(QZ_AudioSourceFor.eAudioSource_2);
        Host.EndMiniTask(delay: 2);
        yield return Wait.Seconds(1);
        if (CopSiren is not null) Sounds.PlayAudioClip(CopSiren, shouldUseSecondAudioSource: true);
    }

    void ShowCount()
    {
        int found = CopCars.Count - mCopsCars.Count;
        PlayerCounterText?.Text = $"{found}/{CopCars.Count}";
    }
}
