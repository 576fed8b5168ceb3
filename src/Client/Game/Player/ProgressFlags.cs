/*
 * Keeps small pieces of player progress in the local storage, each under its own key, as extension
 * members of GameManager. Lists go through the helpers at the end: Replace overwrites a list, Add
 * extends it, and Read returns a fresh copy. Single flags and numbers go straight to the store and
 * fall back to a default when unset. The chat timestamps are the exception, since they live in a
 * property of the game object and not in the store.
 */
using Tarsel.Chat;

namespace Client;

/// <summary>Saves on this computer which items, heroes and modes are new to the player, and which first steps are done.</summary>
public static class ProgressFlags
{
    /// <summary>
    /// Apart from kNoAge, which is a value, these texts are storage keys. Changing one would make
    /// what players have already saved under it unreachable.
    /// </summary>
    const string newUnlockedItemKey = "nw_itms", kPlayerAge = "Player_Age", kNoAge = "None",
        kPetPopup = "PET_NEW_FEATURE_POPUP", kLobbyItems = "NEW_UNLOCK_LOBBY_ITEM";
    const string kLevel = "PROGRESS_LEVEL", kLobbyStep = "CustomLobbyIndex",
        kLobbyDone = "LobbyOnBoarding", kHeroes = "Get_Unlock_Hero", kModes = "Get_Unlock_Mode";

    static ILocalStorage Store => LocalStorage.Instance;

    /// <summary>
    /// Static extension members are called on the type, as in GameManager.IsHeroUnlocked(id), so
    /// they work without a game object.
    /// </summary>
    extension(GameManager)
    {
        public static void SaveNewlyUnlockedItems(List<string> items) => Replace(newUnlockedItemKey, items);
        public static List<string> GetListOfNewUnlockedItem() => Read(newUnlockedItemKey);
        public static void ClearNewlyUnlockedItemList() => Store.DeleteKey(newUnlockedItemKey);

        public static void SetNewUnlocklobbyItemList(List<string> items) => Replace(kLobbyItems, items);
        public static List<string> GetNewUnlocklobbyItemList() => Read(kLobbyItems);

        public static void SetPetNewFeatureShown() => Store.SetBool(kPetPopup, true);
        public static bool IsPetNewFeatureShown() => Store.GetBoolOrDefault(kPetPopup);

        public static void SetCurrentProgressLevel(int level) => Store.SetInt(kLevel, level);
        public static int GetCurrentProgressLevel() => Store.GetIntOrDefault(kLevel);

        public static void SetCurrentIndexOfOnboading(int step) => Store.SetInt(kLobbyStep, step);
        public static int GetCurrentIndexOfOnboading() => Store.GetIntOrDefault(kLobbyStep);
        public static void SetCustonLobbyOnboarding(bool isDone) => Store.SetBool(kLobbyDone, isDone);
        public static bool GetCustonLobbyOnboarding() => Store.GetBoolOrDefault(kLobbyDone);

        // In these names, "unlocked" means that the player has seen the hero on the home screen, or that the mode's card is no longer covered.
        public static void SetHeroUnlocked(string heroId) => Add(kHeroes, heroId);
        public static bool IsHeroUnlocked(string heroId) => Read(kHeroes).Contains(heroId);
        public static void SetModeUnlocked(string eventId) => Add(kModes, eventId);
        public static bool IsModeUnlocked(string eventId) => Read(kModes).Contains(eventId);
    }

    extension(GameManager game)
    {
        public string GetPlayerAge() => Store.GetString(kPlayerAge, kNoAge);
        // The default doubles as the mark for a missing age, so saving the text "None" also counts
        // as having no age.
        public bool HasPlayerAge() => Store.GetString(kPlayerAge, kNoAge) != kNoAge;
        public void SavePlayerAge(string value) => Store.SetString(kPlayerAge, value);

        public void BackUpPreviousFriendChatsTimeStamp() => game.PreviousFriendChatsTimeStamp = new(ChatManager.GetCachedFriendChatTimeStamps());
        public void RemoveLastMessageTimeStampForFriendChannel(string channelId) => game.PreviousFriendChatsTimeStamp.Remove(channelId);
    }

    /// <summary>
    /// Spreading into a new list lets callers change the result without changing the stored array.
    /// A null array becomes an empty list, so Contains can follow directly.
    /// </summary>
    static List<string> Read(string key) => [.. Store.GetStringArray(key) ?? []];

    static void Replace(string key, List<string> items)
    {
        // An empty list removes the key, which is the same state that ClearNewlyUnlockedItemList
        // leaves.
        if (items.Count > 0) Store.SetStringArray(key, [.. items]);
        else Store.DeleteKey(key);
    }

    static void Add(string key, string item)
    {
        var items = Read(key);
        // Keeps ids unique and in order of arrival: with a and b stored, adding b writes nothing,
        // while adding c stores a, b, c.
        if (!items.Contains(item)) Store.SetStringArray(key, [.. items, item]);
    }
}
