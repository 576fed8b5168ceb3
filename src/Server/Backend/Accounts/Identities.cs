using Api;

namespace Server;

/// <summary>Links players to what identifies them: their devices, and accounts on sign-in platforms.</summary>
public static class Identities
{
    /// <summary>Greatest number of platform accounts that a player can link.</summary>
    public const int MostLinked = 10;

    static readonly HashSet<ProfileType> kPlatforms = [ProfileType.Facebook, ProfileType.GooglePlay, ProfileType.GameCenter, ProfileType.AppleId];

    public static bool IsPlatform(ProfileType type) => kPlatforms.Contains(type);

    public static bool IsDevice(ProfileType type) => type is ProfileType.Device or ProfileType.AndroidDevice;

    public static string? OwnerOf(StoreTransaction store, ProfileType type, string profileId) =>
        store.Query("SELECT account FROM identities WHERE type = $1 AND profile_id = $2", row => row.GetString(0), (int)type, profileId).FirstOrDefault();

    /// <summary>
    /// Whether this proof was given when the platform account was linked. The client calculates it from the key to that account, which only the player has.
    /// </summary>
    public static bool IsProven(StoreTransaction store, ProfileType type, string profileId, string proof) =>
        proof != "" && store.Query("SELECT 1 FROM identities WHERE type = $1 AND profile_id = $2 AND proof = $3",
            _ => true, (int)type, profileId, Secrets.Hash(proof)).Count > 0;

    public static bool MayLink(StoreTransaction store, string playerId) =>
        Of(store, playerId).Count(identity => IsPlatform(identity.Type)) < MostLinked;

    /// <summary>Removes the links to devices that can no longer open the player's account. All devices are stored as Android devices.</summary>
    public static void ForgetDevices(StoreTransaction store, string playerId) =>
        store.Execute("DELETE FROM identities WHERE account = $1 AND type = $2 AND profile_id NOT IN (SELECT device FROM devices WHERE account = $1)",
            playerId, (int)ProfileType.AndroidDevice);

    /// <summary>Links an identity to a player, and removes its link to any other player.</summary>
    public static void Assign(StoreTransaction store, ProfileType type, string profileId, string playerId, string proof = "")
    {
        var storedProof = proof == "" ? "" : Secrets.Hash(proof);
        store.Execute("INSERT OR REPLACE INTO identities (type, profile_id, account, proof, push_id) VALUES ($1, $2, $3, $4, '')",
            (int)type, profileId, playerId, storedProof);
    }

    public static List<ProfileIdentity> Of(StoreTransaction store, string playerId) =>
        store.Query("SELECT type, profile_id, push_id FROM identities WHERE account = $1 ORDER BY type",
            row => new ProfileIdentity { Type = (ProfileType)row.GetInt32(0), ProfileId = row.GetString(1), PushId = row.GetString(2) }, playerId);

    public static void SetPushId(StoreTransaction store, string playerId, ProfileIdentity identity) =>
        store.Execute("UPDATE identities SET push_id = $1 WHERE account = $2 AND type = $3 AND profile_id = $4",
            identity.PushId, playerId, (int)identity.Type, identity.ProfileId);
}
