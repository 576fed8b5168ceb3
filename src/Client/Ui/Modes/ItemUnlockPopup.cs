using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>How far the player's points have come, and which modes and maps wait further on.</summary>
public sealed class ItemUnlockPopup : PopUp
{
    const int mUnlockPoint1 = 1000, mUnlockPoint2 = 1200, kFirstEarnedTier = 2;

    [Field] Label m_playerIQ = null!;
    [Field] Sprite m_mileStoneLockSprite = null!;
    [Field] Sprite m_mileStoneUnlockSprite = null!;
    [Field] Template mMileStone = null!;
    [Field] Node mRoad = null!;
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
    [Field] List<Sprite> m_modeSprites = [];
    [Field] List<Sprite> m_mapSprites = [];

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
        mPlayerIQValue = ProfileStats.Mine.GetXPPoints();
        mMileStoneIqs = Config.iqLevelData.GetAllIQMileStones();
        var map = GetMapToBeUnlocked(0);
        m_mapCard.Active = map != null;
        if (map != null) (m_mapImg.Sprite, m_mapAvaiablityTxt.Text) = (m_mapSprites.ElementAtOrDefault(map.valueAsInt - 1), MAP);
        var first = GetModeToBeUnlocked(mUnlockPoint1);
        ShowMode(first, m_modeCard, m_modeCharacterImg, m_modeNameTxt);
        m_avaiablityTxt.Text = first is { privacy: not 0 } ? PRIVATE : PUBLIC;
        var second = GetModeToBeUnlocked(mUnlockPoint2);
        ShowMode(second == first ? null : second, m_modeCard_2, m_modeCharacterImg_2, m_modeNameTxt_2);
        mNothing.Active = !m_mapCard.Active && !m_modeCard.Active && !m_modeCard_2.Active;
        m_playerIQ.Text = $"{mPlayerIQValue}";
        ShowRoad();
    }

    public static Feature? GetModeToBeUnlocked(int iqPoints) =>
        Config.featureData.GetAllGameModeFeatures().Find(mode => Config.IsItemUnlockedAtIQ(mode.id, iqPoints));

    public static Feature? GetMapToBeUnlocked(int stage)
    {
        var tiers = Config.iqLevelData;
        if (tiers.GetIQLevelForTier(kFirstEarnedTier) is not { } lowest) return null;
        var earned = tiers.GetLockedItemsBetween(lowest.fromValue, tiers.GetHighestIqPoint());
        return Config.featureData.GetAllGameMapFeatures(true).Where(map => earned.Contains(map.id)).ElementAtOrDefault(stage);
    }

    /// <summary>The marks stand equally far apart, so the bar is filled stretch by stretch.</summary>
    public static float ShareOfRoad(List<int> mileStones, int points)
    {
        int next = mileStones.FindIndex(mileStone => points < mileStone);
        if (next <= 0) return next == 0 ? 0 : 1;
        int from = mileStones[next - 1];
        return (next - 1 + (points - from) / (float)(mileStones[next] - from)) / (mileStones.Count - 1);
    }

    public void OnCloseBtnCliked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(
        m_closeBtn.Node, AudioClipHandler.ClickDefault, () => UIManager.Instance.CloseScreen(ScreenId.ItemUnlockPopUpId));

    void ShowMode(Feature? mode, Node card, Image picture, Label name)
    {
        card.Active = mode != null;
        if (mode != null)
            (picture.Sprite, name.Text) = (m_modeSprites.ElementAtOrDefault(mode.valueAsInt - 1), QZ_UtilityClass.GetModeName((GameMode)mode.valueAsInt));
    }

    void ShowRoad()
    {
        foreach (var old in mRoad.Children) old.Destroy();
        for (var i = 0; i < mMileStoneIqs.Count; i++)
        {
            bool isReached = mPlayerIQValue >= mMileStoneIqs[i];
            var mark = mMileStone.Make(mRoad);
            mark.Rect!.AnchorMin = mark.Rect.AnchorMax = new(i / (float)Math.Max(1, mMileStoneIqs.Count - 1), 0.5f);
            mark.Get<Image>()!.Color = isReached ? m_progressColor : m_defaultColor;
            mark.Find("Icon")!.Get<Image>()!.Sprite = isReached ? m_mileStoneUnlockSprite : m_mileStoneLockSprite;
            mark.GetBelow<Label>()!.Text = $"{mMileStoneIqs[i]}";
        }
        m_progressFiller.SetSilently(ShareOfRoad(mMileStoneIqs, mPlayerIQValue));
    }
}
