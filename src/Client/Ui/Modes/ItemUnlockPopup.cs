using System.Collections;
using System.Numerics;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows the player's experience points on a staircase of milestones. Cards show a map and modes that are unlocked by experience.</summary>
public sealed class ItemUnlockPopup : PopUp
{
    /// <summary>Experience points that choose the tiers of the two mode cards. Each card shows a mode that its tier unlocks.</summary>
    const int kFirstModePoints = 1000, kSecondModePoints = 1200;

    /// <summary>The lowest tier that has to be earned. Everybody begins in tier 1.</summary>
    const int kFirstEarnedTier = 2;
    const float kBlockWidth = 138, kMinBlockHeight = 104, kBlockHeightStep = 19, kMinFaceHeight = 190, kUprightBlock = 7, kSignAngleStep = 3;
    const float kRiseTime = 0.25f, kRiseInterval = 0.03f, kHalfHopTime = 0.14f, kHopHeight = 46;

    [Field] Label m_playerIQ = null!;
    [Field] Sprite m_mileStoneLockSprite = null!;
    [Field] Sprite m_mileStoneUnlockSprite = null!;
    [Field] Template mMileStone = null!;
    [Field] Node mRoad = null!;
    /// <summary>Styles of the blocks that are reached, in turn.</summary>
    [Field] List<string> mReachedStyles = [];
    /// <summary>Images on the fronts of high blocks, in turn.</summary>
    [Field] List<Sprite> mSigns = [];
    /// <summary>The figure that hops up the blocks to the last milestone that the player has reached.</summary>
    [Field] Node mClimber = null!;
    /// <summary>Shows the points, at the end of the filled part of the progress bar.</summary>
    [Field] Node mTally = null!;
    [Field] Color m_progressColor;
    [Field] Color m_defaultColor;
    [Field] Slider m_progressFiller = null!;
    [Field] Node m_modeCard = null!;
    [Field] Image m_modeCharacterImg = null!;
    [Field] Label m_modeNameTxt = null!;
    [Field] Label m_avaiablityTxt = null!;
    [Field] Node m_modeCard_2 = null!;
    [Field] Image m_modeCharacterImg_2 = null!;
    [Field] Label m_modeNameTxt_2 = null!;
    [Field] Node m_mapCard = null!;
    [Field] Image m_mapImg = null!;
    [Field] Label m_mapAvaiablityTxt = null!;
    [Field] Node mNothing = null!;
    [Field] Button m_closeBtn = null!;
    /// <summary>Images of the modes and maps by their numbers, which begin with 1.</summary>
    [Field] List<Sprite> m_modeSprites = [], m_mapSprites = [];

    List<int> mMileStoneIqs = [];
    int mPlayerIQValue;

    static GameConfigData Config => GameManager.GetInstance().configData!;

    public override void OnSetup() => m_closeBtn.Tapped += OnCloseBtnCliked;

    public override void OnPush(Data data)
    {
        PushFinished();
        ShowItemUnlockPopup();
    }

    public override void OnPop() => PopFinished();

    public void ShowItemUnlockPopup()
    {
        // The milestones are named after IQ points, but are reached with experience points.
        mPlayerIQValue = ProfileStats.Mine.GetXPPoints();
        mMileStoneIqs = Config.iqLevelData.GetAllIQMileStones();
        var map = GetMapToBeUnlocked(stage: 0);
        m_mapCard.Active = map != null;
        if (map != null)
        {
            m_mapImg.Sprite = m_mapSprites.ElementAtOrDefault(map.valueAsInt - 1);
            m_mapAvaiablityTxt.Text = MAP;
        }
        var first = GetModeToBeUnlocked(kFirstModePoints);
        ShowMode(first, m_modeCard, m_modeCharacterImg, m_modeNameTxt);
        bool isForPrivateRooms = first is { privacy: not 0 };
        m_avaiablityTxt.Text = isForPrivateRooms ? PRIVATE : PUBLIC;
        var second = GetModeToBeUnlocked(kSecondModePoints);
        // At present, both numbers of points lie in the same tier, which would show the same mode twice.
        if (second == first) second = null;
        ShowMode(second, m_modeCard_2, m_modeCharacterImg_2, m_modeNameTxt_2);
        mNothing.Active = !m_mapCard.Active && !m_modeCard.Active && !m_modeCard_2.Active;
        m_playerIQ.Text = $"{mPlayerIQValue}";
        ShowRoad();
    }

    /// <summary>The first mode that is unlocked by the tier with these points; null if it unlocks none.</summary>
    public static Feature? GetModeToBeUnlocked(int iqPoints) =>
        Config.featureData.GetAllGameModeFeatures().Find(mode => Config.IsItemUnlockedAtIQ(mode.id, iqPoints));

    /// <summary>One of the maps that have to be earned, whether the player has it already or not; null if there are too few.</summary>
    /// <param name="stage">Position of the map among them, from 0.</param>
    public static Feature? GetMapToBeUnlocked(int stage)
    {
        var tiers = Config.iqLevelData;
        if (tiers.GetIQLevelForTier(kFirstEarnedTier) is not { } lowest) return null;
        var earned = tiers.GetLockedItemsBetween(lowest.fromValue, tiers.GetHighestIqPoint());
        return Config.featureData.GetAllGameMapFeatures(isPublic: true).Where(map => earned.Contains(map.id)).ElementAtOrDefault(stage);
    }

    /// <summary>Share of the progress bar to fill. The milestones are at equal distances, so each section has a scale of its own.</summary>
    public static float ShareOfRoad(List<int> mileStones, int points)
    {
        int next = mileStones.FindIndex(mileStone => points < mileStone);
        if (next == 0) return 0;
        bool areAllReached = next < 0;
        if (areAllReached) return 1;
        int from = mileStones[next - 1], to = mileStones[next];
        int filledSections = next - 1, allSections = mileStones.Count - 1;
        float shareOfSection = (points - from) / (float)(to - from);
        return (filledSections + shareOfSection) / allSections;
    }

    public void OnCloseBtnCliked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(
        m_closeBtn.Node, AudioClipHandler.ClickDefault, () => UIManager.Instance.CloseScreen(ScreenId.ItemUnlockPopUpId));

    void ShowMode(Feature? mode, Node card, Image picture, Label name)
    {
        card.Active = mode != null;
        if (mode != null)
        {
            picture.Sprite = m_modeSprites.ElementAtOrDefault(mode.valueAsInt - 1);
            name.Text = QZ_UtilityClass.GetModeName((GameMode)mode.valueAsInt);
        }
    }

    void ShowRoad()
    {
        foreach (var old in mRoad.Children) old.Destroy();
        for (var i = 0; i < mMileStoneIqs.Count; i++) AddMileStone(i);
        float share = ShareOfRoad(mMileStoneIqs, mPlayerIQValue);
        m_progressFiller.SetSilently(share);
        var bar = m_progressFiller.Rect;
        mTally.Rect!.Position = mTally.Rect.Position with { X = bar.OffsetMin.X + share * bar.Size.X };
        int lastReached = mMileStoneIqs.FindLastIndex(mileStone => mPlayerIQValue >= mileStone);
        Run(Climb(Math.Max(0, lastReached)));
    }

    /// <summary>Adds the block of a milestone to the road. Each block is higher than the one before, like steps.</summary>
    void AddMileStone(int i)
    {
        bool isReached = mPlayerIQValue >= mMileStoneIqs[i];
        var mark = mMileStone.Make(mRoad);
        mark.Rect!.Position = new(i * kBlockWidth, 0);
        mark.Rect.Size = new(kBlockWidth, kMinBlockHeight + i * kBlockHeightStep);
        var block = mark.Get<Panel>()!;
        block.Color = isReached ? m_progressColor : m_defaultColor;
        if (isReached && mReachedStyles.Count > 0) block.Style = mReachedStyles[i % mReachedStyles.Count];
        mark.Find("Icon")!.Get<Image>()!.Sprite = isReached ? m_mileStoneUnlockSprite : m_mileStoneLockSprite;
        ShowFace(mark.Find("Face")!, i, isHigh: mark.Rect.Size.Y > kMinFaceHeight);
        mark.GetBelow<Label>()!.Text = $"{mMileStoneIqs[i]}";
        mark.Scale = new(1, 0);
        mark.ScaleTo(1, 1, kRiseTime).With(Ease.OutBack).After(i * kRiseInterval);
    }

    void ShowFace(Node face, int block, bool isHigh)
    {
        face.Active = isHigh;
        var sign = face.Find("Sign")!;
        sign.Get<Image>()!.Sprite = mSigns[block % mSigns.Count];
        // Together, the signs form a fan around the one that stands upright.
        sign.Angle = kSignAngleStep * (kUprightBlock - block);
    }

    IEnumerator Climb(int block)
    {
        var start = mClimber.Rect!.Position;
        for (var i = 1; i <= block; i++)
        {
            var next = start + i * new Vector2(kBlockWidth, kBlockHeightStep);
            mClimber.Rect.SlideTo(next.X, y: null, 2 * kHalfHopTime);
            yield return mClimber.Rect.SlideTo(x: null, next.Y + kHopHeight, kHalfHopTime).With(Ease.OutQuad);
            yield return mClimber.Rect.SlideTo(x: null, next.Y, kHalfHopTime).With(Ease.InQuad);
            QZ_SoundManager.Instance.PlayAudioClip("Wheel_Tick");
        }
    }
}
