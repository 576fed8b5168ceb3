/*
 * Holds the keys for looking up members in parsed JSON, such as the name and picture URL that
 * VLUser.GetUser reads, so changing a string changes which member is found.
 */
namespace Client;

/// <summary>Names of members in JSON objects.</summary>
public static class Schema
{
    /// <summary>Members of a player.</summary>
    public static class VLUser
    {
        /// <summary>
        /// VLUser.GetUser puts this into displayName, not userName.
        /// </summary>
        public const string Name = "name";
        public const string LastName = "lname";
        public const string Email = "email";
        public const string PicUrl = "picUrl";
        public const string Status = "status";
        public const string CreationTime = "cts";
        public const string LastSignInTime = "lts";
        public const string NickName = "uname";
        public const string FacebookId = "fbid";
        public const string GameData = "gd";
        public const string ItemsEquipped = "eq";
        public const string PhNumbers = "phNums";
    }
}
