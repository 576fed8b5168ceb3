using System.Globalization;
using Api;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.GameElementCurrencyType;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Helpers for all screens: names of modes, maps and rewards, press animations, fading messages, connection checks and more.</summary>
public static class QZ_UtilityClass
{
    public const string MurderMysteryGameId = "mm";
    public const string HideAndSeekGameId = "hs";
    public const string CopsAndRobberGameId = "jb";
    public const string SquidIslandGameId = "si";

    /// <summary>Latencies in milliseconds. Above the first the ping is yellow, above the second there is also an icon, above the third both are red.</summary>
    const int kGoodPing = 150, kShownPing = 200, kBadPing = 500;

    const int kMinNameLength = 7;

    const int kShakeSwings = 3, kTickingSeconds = 3;
    const float kFadeDelay = 1.5f, kFadeTime = 3, kShakeStrength = 8, kShakeTime = 0.3f;
    internal const float kPressed = 0.9f;

    static readonly Color green = new(0.55f, 0.88f, 0.31f), yellow = new(1, 0.82f, 0.25f), red = new(1, 0.35f, 0.43f);
    static Material? grayscale;

    public static string GetModeName(GameMode mode) => mode switch
    {
        GameMode.MURDER_MYSTERY => MURDER_MYSTERY,
        GameMode.HIDE_N_SEEK => HIDE_AND_SEEK,
        GameMode.COPS_N_ROBBERS => JAIL_BREAK,
        GameMode.SQUID_ROYALE => SQUID_ROYALE,
        GameMode.SQUID_ISLAND => SQUAD_ISLAND,
        GameMode.DEVIL_PLAYGROUND => DEVIL_PLAYGROUND,
        GameMode.PUMBLE_WAR or GameMode.QUORREL => QUORREL,
        _ => "",
    };

    public static string GetModeTip(GameMode mode) => mode switch
    {
        GameMode.MURDER_MYSTERY => MURDER_MYSTERY_TIP,
        GameMode.HIDE_N_SEEK => HIDE_SEEK_TIP,
        GameMode.COPS_N_ROBBERS => COP_ROBBER_TIP,
        _ => "",
    };

    /// <summary>Name of the prison, the playground or the island. Any other map counts as the mansion.</summary>
    public static string GetLocaliziedMapName(GameMap map) => map switch
    {
        GameMap.PRISON => MAP_NAME_PRISON,
        GameMap.SQUID_ROYALE => SQUID_ROYALE,
        GameMap.SQUID_ISLAND => SQUAD_ISLAND,
        _ => MAP_NAME_MANSION,
    };

    /// <summary>Name of the place where a shooter map lies: the Badlands or Mumbai. Empty for other maps.</summary>
    public static string GetMapName(GameMap map) => map switch
    {
        GameMap.PUMBLE_WAR or GameMap.RUMBLE_CITY => ScriptLocalization.Get("BADLANDS"),
        GameMap.MUMBAI_MAP or GameMap.MUMBAI_BR => ScriptLocalization.Get("MUMBAI"),
        _ => "",
    };

    /// <summary>Key of the map on which a shooter event is played, such as "mumbai_br"; empty for events that aren't listed here.</summary>
    public static string GetMapNameByEventId(string? eventId) => eventId switch
    {
        "QVBR" or "QVME" => KeyOf(GameMap.MUMBAI_BR),
        "QVTDM" => KeyOf(GameMap.PUMBLE_WAR),
        "TDMRB" => KeyOf(GameMap.RUMBLE_CITY),
        _ => "",
    };

    /// <summary>Icon for the tile of a hidden-role mode; null for other modes.</summary>
    public static string? GetModeIconUrlFor(GameMode mode) => mode switch
    {
        GameMode.MURDER_MYSTERY => "tile_mm_new",
        GameMode.HIDE_N_SEEK => "tile_hs_new",
        GameMode.COPS_N_ROBBERS => "tile_jb_new",
        _ => null,
    };

    public static string GetRoomName(int roomId) => MapThings.NameOf(roomId);

    public static string GetRoomNameForSquidInLandmap(int roomId) => MapThings.NameOf(roomId);

    /// <summary>The short id of a mode; that of Murder Mystery for modes without one.</summary>
    public static string GetGameIdForMode(GameMode mode) => GetOwnGameId(mode) ?? MurderMysteryGameId;

    /// <summary>The short id of a mode; null if it has none.</summary>
    public static string? GetOwnGameId(GameMode mode) => mode switch
    {
        GameMode.MURDER_MYSTERY => MurderMysteryGameId,
        GameMode.HIDE_N_SEEK => HideAndSeekGameId,
        GameMode.COPS_N_ROBBERS => CopsAndRobberGameId,
        GameMode.SQUID_ISLAND => SquidIslandGameId,
        _ => null,
    };

    public static GameMode GetGameModeForId(string? id) => id switch
    {
        HideAndSeekGameId => GameMode.HIDE_N_SEEK,
        CopsAndRobberGameId => GameMode.COPS_N_ROBBERS,
        SquidIslandGameId => GameMode.SQUID_ISLAND,
        _ => GameMode.MURDER_MYSTERY,
    };

    // The constants are paths, and a scene's name is their last part.
    public static bool IsLobbyScene(string sceneName) =>
        kLobbyScene.EndsWith(sceneName, StringComparison.Ordinal) || kClassicLobbyScene.EndsWith(sceneName, StringComparison.Ordinal);

    /// <summary>The rarity that a hero or a skin is shown with. Free ones are shown as common, and common ones as uncommon.</summary>
    public static string GetRarity(string rarity) => rarity switch
    {
        "free" => "common",
        "common" => "uncommon",
        _ => rarity,
    };

    /// <summary>Shows an icon for a slow connection, hidden while the latency is low.</summary>
    public static void SetPingRateIcon(Image? icon, int ping)
    {
        if (icon == null) return;
        icon.Node.Active = ping > kShownPing;
        icon.Color = ColorOfPing(ping);
    }

    internal static Color ColorOfPing(int ping) => ping switch
    {
        > kBadPing => red,
        > kGoodPing => yellow,
        _ => green,
    };

    public static void SetPingRateText(Label? text, int ping)
    {
        if (text == null) return;
        string prefix = GameSettingsManager.ConfigDetails.ShowAbbr ? $"{QZRegionServerManager.Instance?.CurrentGameRegionAbbreviation} : " : PING;
        text.Text = $"{prefix}{ping}{MILLISECOND}";
        text.Color = ColorOfPing(ping);
    }

    /// <summary>Shows for a moment that a player has left. On the glass bridge the text is white.</summary>
    public static void SetPlayerLeftFadeOutText(Label text, string playerName)
    {
        if (GameManager.GetInstance().GameData.Game?.CurrentSquidGame == SquidGameType.GLASS_BRIDGE) text.Color = Color.White;
        SetFadeOutTextMessage(text, $"{Label.Escape(playerName)} {LEFT}");
    }

    public static void SetFadeOutTextMessage(Label text, string message, Action? onComplete = null)
    {
        Tween.StopAll(text.Node);
        text.Text = message;
        text.Alpha = 1;
        text.FadeTo(0, kFadeTime).After(kFadeDelay).OnEnd(() => onComplete?.Invoke());
    }

    public static string GetShortenedString(string text, int limit) => text.Length <= limit ? text : Util.Cut(text, limit - 2).TrimEnd() + "..";

    /// <summary>Shows a name. If it is too wide even at the label's minimum font size, it is shortened.</summary>
    public static void ShowName(Label label, string name)
    {
        label.Text = Label.Escape(name);
        for (int letters = name.Length - 1; letters >= kMinNameLength && !HasRoom(label); letters--)
            label.Text = Label.Escape(GetShortenedString(name, letters));

        static bool HasRoom(Label label)
        {
            float widthAtMinSize = label.WantedWidth * label.MinSize / label.Size;
            return widthAtMinSize <= label.Rect.Size.X;
        }
    }

    public static string ToTitleCase(string text) => Util.ToTitleCaseMultipleWords(text);

    public static Color GetColorFromHexa(string digits) => Util.GetColor("#" + digits);

    public static string GetRewardEarnedMessage(string? currencyType, int quantity) =>
        currencyType == null ? "" : string.Format(CultureInfo.InvariantCulture, REWARD_FORMAT_MSG, quantity, GetRewardDescription(currencyType, quantity));

    /// <summary>The message for an earned reward; empty if the catalogue doesn't know the item.</summary>
    public static string GetRewardEarnedMessage(Reward reward)
    {
        if (GameElementManager.GetGameElementById(reward.ItemId) is not { } element) return "";
        bool isCurrency = element.Type is StoreItemType.Coins or StoreItemType.Gem;
        string name = isCurrency ? GetCoinsOrGems(element.Type, reward.Quantity) : RewardLook.NameOf(reward);
        return string.Format(CultureInfo.InvariantCulture, REWARD_FORMAT_MSG, reward.Quantity, name);
    }

    public static string GetCoinsOrGems(string type, int quantity)
    {
        string one = type == Gem ? "Gem" : "Coin";
        string term = quantity < 2 ? one : one + "s";
        return ScriptLocalization.Get(term);
    }

    public static string GetRewardDescription(string? currencyType, int quantity) => currencyType switch
    {
        null => "",
        Gem when quantity < 2 => ScriptLocalization.Get("GEM"),
        Gem => ScriptLocalization.Get("GEMS"),
        _ => GOLD,
    };

    /// <summary>Plays a sound and the usual press animation, then calls back. Does nothing while the last press animation is still playing.</summary>
    public static void ShowScaleDownAnimOnBtnClick(Node button, string clipName, Action? onComplete, bool playSound = true,
        Image? rippleImage = null, float scaleFactor = kPressed, Node? rippleEffect = null)
    {
        var sound = playSound ? ButtonMotion.Sound(clipName) : null;
        ButtonMotion.Press(button, sound, onComplete, rippleImage, scaleFactor, rippleEffect);
    }

    public static void ShowScaleDownAnimOnBtnClick(Node button, Sound clip, Action? onComplete, bool useSecondAudioSource = false,
        Image? rippleImage = null, float scaleFactor = kPressed) =>
        ButtonMotion.Press(button, ButtonMotion.Sound(clip, useSecondAudioSource), onComplete, rippleImage, scaleFactor, rippleEffect: null);

    /// <summary>Adds a handler that runs after the press animation.</summary>
    public static void WhenPressed(this Button button, string clip, Action act) =>
        button.Tapped += () => ShowScaleDownAnimOnBtnClick(button.Node, clip, act);

    public static void WhenPressed(this Button button, Action act) => button.WhenPressed(AudioClipHandler.ClickDefault, act);

    /// <summary>Shakes the button, with a sound, to show that the press had no effect.</summary>
    public static void ShakeAsRefusal(this Button button)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickNegative);
        button.Node.Shake(kShakeStrength, kShakeTime, kShakeSwings, randomness: 0);
    }

    public static void ShowRotationAnimOnBtnClick(Node button, string clipName, Action? onComplete, bool playSound = true)
    {
        var sound = playSound ? ButtonMotion.Sound(clipName) : null;
        ButtonMotion.Turn(button, sound, onComplete);
    }

    public static void RippleEffect(Image image, Node? effect = null) => ButtonMotion.Ripple(image, effect);

    public static void ShowObjectCollectionAnim(Node parent, Vector2 start, Vector2 target, float minTime, float maxTime) =>
        ButtonMotion.Collect(parent, start, target, minTime, maxTime);

    public static void ShowTransformCollectionAnim(Node node, Vector2 start, Vector2 target, float minTime, float maxTime) =>
        ButtonMotion.FlyAndReturn(node, start, target, minTime, maxTime);

    /// <summary>Shows the remaining seconds, from <paramref name="start"/> down to 1. Each of the last few comes with a tick.</summary>
    public static Tween ShowCountDownTimer(int start, Label text) => Tween.Value(text, from: start, to: 0, time: start, left =>
    {
        string previous = text.Text;
        text.Text = Math.Max(1, (int)MathF.Ceiling(left)).ToString(CultureInfo.InvariantCulture);
        if (left <= kTickingSeconds && text.Text != previous) QZ_SoundManager.Instance.PlayAudioClip("Count_Tick");
    }).With(Ease.Linear);

    /// <summary>Whether there is a network. Shows an alert if there is none.</summary>
    public static bool CheckForInternetOrShowAlert()
    {
        if (Device.Network != Network.None) return true;
        QZPopUpManager.Instance?.ShowNotice(CHECK_CONNECTION_MSG);
        return false;
    }

    /// <summary>Whether the latency to the current region is low enough. Shows an alert if it isn't.</summary>
    public static bool CheckForInternetSpeed()
    {
        var region = QZRegionServerManager.Instance;
        if (region == null || region.GetPingRateForCountry(region.CurrentGameCountryISOCode) < GameSettingsManager.ConfigDetails.MaxPing) return true;
        QZPopUpManager.Instance?.ShowNotice(ErrorMessages.LOW_SPEED_ERROR_MESSAGE);
        return false;
    }

    /// <summary>
    /// Ids of the features that the player has unlocked with the current tier and hasn't been told about yet. Leaves out tier 1, which is open from the start.
    /// </summary>
    public static List<string> IsAnyFeatureUnlocked(List<Feature> features, string prefix)
    {
        var player = ProfileStats.Mine;
        int points = player.GetXPPoints();
        return [.. features.Select(feature => feature.id).Where(IsNew)];

        bool IsNew(string id)
        {
            var level = GameManager.GetInstance().configData?.GetIQLevelForUnlockedItem(id);
            if (level is null || level.tier == 1) return false;
            bool isCurrentTier = level.fromValue <= points && points <= level.toValue;
            return isCurrentTier && player.IsItemUnlocked(id) && !IsModeUnlockShown(id, prefix);
        }
    }

    public static bool IsModeUnlockShown(string featureId, string prefix) => LocalStorage.Instance.GetBoolOrDefault(prefix + featureId);

    public static void SetModeUnlockShown(List<string> featureIds, string prefix)
    {
        foreach (var id in featureIds) LocalStorage.Instance.SetBool(prefix + id, true);
    }

    /// <summary>Makes a node look grey, as disabled controls do, or normal again.</summary>
    public static void SetGrayScale(bool on, Node node, bool includeChildren = false)
    {
        if (on) grayscale ??= new Material("Grayscale");
        var material = on ? grayscale : null;
        if (node.Get<Image>() is { } own) own.Material = material;
        if (!includeChildren) return;
        foreach (var image in node.GetAllBelow<Image>()) image.Material = material;
        foreach (var skeleton in node.GetAllBelow<Skeleton>()) skeleton.Material = material;
    }

    /// <summary>Takes the keyboard focus from the input field that has it.</summary>
    public static void RemoveFocus() => Array.Find(Scenes.FindAll<InputField>(), field => field.IsFocused)?.Leave();

    public static SkeletonData? GetSkeletonDataFromResources(string name) => Content.Get<SkeletonData>(name);

    public static int[] GenerateSequenceWithoutRepeation(int requiredCount) => [.. Util.Shuffle(Enumerable.Range(0, requiredCount))];

    static string KeyOf(GameMap map) => map.ToString().ToLowerInvariant();
}
