/*
 * Shows one favourite of a profile as a header, a description and a picture that fits its kind:
 * outfit, colour, mode or map. SetData stores the kind and the profile, switches on the matching
 * picture and fills it through QZPlayerProfileInfoManager. CanTap works from that stored state and
 * the game's state. It sets the tap hint in SetData and is asked again in OnPointerClick, which
 * opens the inventory.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using Tarsel.Core;

namespace Client;

/// <summary>A favourite in a profile. Outside matches, a tap on an outfit or on the player's own colour opens the inventory.</summary>
public sealed class QZPlayerProfileFavInfoColumn : Component
{
    const string kIdle = "idle", kColor = "color", kScreen = "Profile Screen";

    [Field] Label m_HdrTxt = null!, m_DescTxt = null!;
    [Field] Image m_modeIcon = null!, m_mansionMap = null!, m_prisonMap = null!, m_eventMap = null!;
    [Field] Graphic m_playerColor = null!;
    [Field] Node m_mapHolder = null!, m_playerColorHolder = null!, mCanTap = null!;
    [Field] Skeleton m_playerOutfit = null!;

    /// <summary>Icons of the game modes. That of mode 1 comes first.</summary>
    [Field] List<Sprite> m_modeSprites = [];

    PlayerProfileInfoType mInfoType;
    IPlayerProfileInfo? mIncomingInfo;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>
    /// Reads the game state on each call, so a tap is refused once a match has started, even if the
    /// hint was set before. Outfits can be tapped in anyone's profile.
    /// </summary>
    bool CanTap
    {
        get
        {
            if (Game.gameState is not (SubState.None or SubState.Lobby)) return false;
            bool isOwnColor = mInfoType == PlayerProfileInfoType.eFavColor && mIncomingInfo is { IsMyPlayer: true };
            return isOwnColor || mInfoType == PlayerProfileInfoType.eFavOutfit;
        }
    }

    public void SetData(PlayerProfileColumnData favourite, IPlayerProfileInfo info)
    {
        mInfoType = favourite.InfoType;
        mIncomingInfo = info;
        m_HdrTxt.Text = favourite.HdrText;
        // An empty description means that the number is what counts, so it is shown instead.
        m_DescTxt.Text = favourite.DescText != "" ? favourite.DescText : favourite.value.ToString(CultureInfo.InvariantCulture);
        m_playerColorHolder.Active = mInfoType == PlayerProfileInfoType.eFavColor;
        m_modeIcon.Node.Active = mInfoType == PlayerProfileInfoType.eFavMode;
        m_mapHolder.Active = mInfoType == PlayerProfileInfoType.eFavMap;
        m_playerOutfit.Node.Active = mInfoType == PlayerProfileInfoType.eFavOutfit;
        mCanTap.Active = CanTap;
        switch (mInfoType)
        {
            case PlayerProfileInfoType.eFavOutfit:
                AvatarManager.Instance.ShowHero(QZPlayerProfileInfoManager.AvatarOf(info)?.GetPlayerHero(), m_playerOutfit, kIdle, loop: true).Forget();
                break;
            case PlayerProfileInfoType.eFavColor:
                // White stands in if no colour is found for the avatar.
                m_playerColor.Color = QZPlayerProfileInfoManager.GetLastSelectedColor(info)?.Color ?? Color.White;
                break;
            // The last mode and map of other players aren't known. Those of the current lobby, or the usual ones, are shown for them.
            case PlayerProfileInfoType.eFavMode:
                int mode = (int)QZPlayerProfileInfoManager.GetLastPlayedMode(info.IsMyPlayer);
                // Modes count from 1 and the list from 0, so mode 2 takes the sprite at index 1. A
                // value of 0 gives index -1, for which ElementAtOrDefault returns null; that case
                // and modes beyond the list get the first icon. The list must therefore have at
                // least one sprite.
                m_modeIcon.Sprite = m_modeSprites.ElementAtOrDefault(mode - 1) ?? m_modeSprites[0];
                break;
            case PlayerProfileInfoType.eFavMap:
                ShowMap(QZPlayerProfileInfoManager.GetLastPlayedGameMap(info.IsMyPlayer));
                break;
        }
    }

    void ShowMap(GameMap map)
    {
        m_mansionMap.Node.Active = map == GameMap.MANSION;
        m_prisonMap.Node.Active = map == GameMap.PRISON;
        // Any map but the two named ones gets the event picture.
        m_eventMap.Node.Active = map is not (GameMap.MANSION or GameMap.PRISON);
    }

    protected override void OnPointerClick(Pointer p)
    {
        if (!CanTap) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        QZPopUpManager.Instance?.HideEmoteWheel();
        bool isOutfit = mInfoType == PlayerProfileInfoType.eFavOutfit;
        // For an outfit, the link names the hero of the profile being shown, which may be another
        // player's. For a colour, Item stays null and only the category is given.
        var link = new VLDeeplinkData
        {
            View = "inventory",
            Category = isOutfit ? StoreItemType.Skin : kColor,
            Item = isOutfit && mIncomingInfo is { } info ? QZPlayerProfileInfoManager.AvatarOf(info)?.HeroId : null,
        };
        // The empty action keeps the inventory's back button from opening the last menu.
        QZPopUpManager.Instance?.ShowInventory(kScreen, QZGameAnalyticsDataHandler.GetCurrentMatchJoinType(),
            QZGameAnalyticsDataHandler.GetCurrentMatchMode(), onBackButtonTapped: () => { }, link);
    }
}
