/*
 * Puts permission checks and requests in one place and leaves the decisions to an exchangeable
 * Keeper. Checks compare the Keeper's answer with PERMISSION_GRANTED; the grouped requests first
 * filter out what is already granted and pass on the rest. A request returns no result, so callers
 * must check again afterwards. The nested Permissions class holds the names and a separate table
 * of states, which the Keeper's checks don't read.
 */
using static VelMora.Utilities.VLPermissionUtility.Permissions;

namespace VelMora.Utilities;

/// <summary>Checks and requests permissions, such as that for the microphone.</summary>
public static class VLPermissionUtility
{
    public const int PERMISSION_GRANTED = 0, PERMISSION_DENIED = -1;

    const string kSms = "sms";

    /// <summary>Decides about the permissions. Without it, all are granted.</summary>
    public static IPermissionKeeper? Keeper { get; set; }

    /// <summary>
    /// Denied means anything but granted, so it is also true before the player has been asked.
    /// </summary>
    public static bool IsAudioRecordPermissionDenied => !CheckIfPermissionGranted(RECORD_AUDIO);

    /// <summary>Always false: a permission that the player hasn't decided about counts as denied.</summary>
    public static bool IsAudioRecordPermissionUndetermined => false;
    public static bool IsReadSmsPermissionGranted => CheckIfPermissionGranted(READ_SMS);

    /// <summary>
    /// A missing Keeper gives 0, which is granted. With a Keeper, any number other than 0 counts as
    /// not granted.
    /// </summary>
    public static bool CheckIfPermissionGranted(string permission) => (Keeper?.Check(permission) ?? PERMISSION_GRANTED) == PERMISSION_GRANTED;

    /// <summary>Whether the game has the permission that a condition in the content names. Only "sms" is known; other names return false.</summary>
    public static bool IsPermissionGranted(string key) => key == kSms && IsReadSmsPermissionGranted;

    /// <summary>
    /// False for an empty list, since nothing in it is denied.
    /// </summary>
    public static bool IsAnyPermissionDenied(IEnumerable<string> permissionList) => !permissionList.All(CheckIfPermissionGranted);

    /// <summary>
    /// Asks the Keeper for each name in turn, even if it is already granted; RequestMissing does
    /// the filtering. Without a Keeper nothing happens.
    /// </summary>
    public static void RequestPermission(params string[] permissions)
    {
        foreach (var permission in permissions) Keeper?.Request(permission);
    }

    public static void RequestBasicPermissions() => RequestMissing(BASIC_PERMISSIONS);
    public static void RequestAcctPermissions() => RequestMissing(ACCT_PERMISSIONS);
    public static void RequestAllPermissions() => RequestMissing(ALL_PERMISSIONS);
    public static void CheckAndRequestContactsPermission() => RequestMissing(READ_CONTACTS_STATE);
    /// <summary>
    /// Each of the three names is checked by itself, so only those still missing are requested.
    /// </summary>
    public static void CheckAndRequestBluetoothPermission() => RequestMissing(BLUETOOTH, BLUETOOTH_CONNECT, BLUETOOTH_SCAN);
    public static void CheckAndRequestReadSMSPermission() => RequestMissing(READ_SMS);

    /// <summary>If the microphone isn't allowed yet, requests it, and also Bluetooth, which headsets need.</summary>
    public static void CheckAndRequestRecordAudioPermission()
    {
        // Once the microphone is allowed this ends early, so Bluetooth isn't requested from here
        // even if it is missing.
        if (!IsAudioRecordPermissionDenied) return;
        RequestPermission(RECORD_AUDIO);
        CheckAndRequestBluetoothPermission();
    }

    public static void GoToNativeAppSettings() => Keeper?.OpenSettings();

    /// <summary>
    /// If all names are granted, the filtered array is empty and the Keeper isn't called. Without a
    /// Keeper that is the case for every name.
    /// </summary>
    static void RequestMissing(params string[] permissions) =>
        RequestPermission(Array.FindAll(permissions, permission => !CheckIfPermissionGranted(permission)));

    /// <summary>Names of the permissions, and the states that callers have stored for them.</summary>
    public static class Permissions
    {
        public const string INTERNET = "android.permission.INTERNET";
        public const string WAKE_LOCK = "android.permission.WAKE_LOCK";
        public const string BILLING = "com.android.vending.BILLING";
        public const string GET_TASKS = "android.permission.GET_TASKS";
        public const string ACCESS_NETWORK_STATE = "android.permission.ACCESS_NETWORK_STATE";
        public const string VIBRATE = "android.permission.VIBRATE";
        public const string GET_ACCOUNTS = "android.permission.GET_ACCOUNTS";
        public const string USE_CREDENTIALS = "android.permission.USE_CREDENTIALS";
        public const string READ_PHONE_STATE = "android.permission.READ_PHONE_STATE";
        public const string READ_EXTERNAL_STORAGE = "android.permission.READ_EXTERNAL_STORAGE";
        public const string WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
        public const string ACCESS_COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
        public const string ACCESS_FINE_LOCATION = "android.permission.ACCESS_FINE_LOCATION";
        public const string ACCESS_LOCATION_EXTRA_COMMANDS = "android.permission.ACCESS_LOCATION_EXTRA_COMMANDS";
        public const string WRITE_SETTINGS = "android.permission.WRITE_SETTINGS";
        public const string RECEIVE_BOOT_COMPLETED = "android.permission.RECEIVE_BOOT_COMPLETED";
        public const string ACCESS_WIFI_STATE = "android.permission.ACCESS_WIFI_STATE";
        /// <summary>
        /// The constant's name differs from its value, which is the permission for reading
        /// contacts.
        /// </summary>
        public const string READ_CONTACTS_STATE = "android.permission.READ_CONTACTS";
        public const string READ_SMS = "android.permission.READ_SMS";
        public const string RECORD_AUDIO = "android.permission.RECORD_AUDIO";
        public const string BLUETOOTH = "android.permission.BLUETOOTH";
        public const string BLUETOOTH_CONNECT = "android.permission.BLUETOOTH_CONNECT";
        public const string BLUETOOTH_SCAN = "android.permission.BLUETOOTH_SCAN";

        public static readonly string[] BASIC_PERMISSIONS = [INTERNET, WAKE_LOCK, BILLING, GET_TASKS, ACCESS_NETWORK_STATE, VIBRATE];
        public static readonly string[] ACCT_PERMISSIONS = [GET_ACCOUNTS];
        public static readonly string[] POPUP_PERMISSIONS = [READ_PHONE_STATE, READ_EXTERNAL_STORAGE, WRITE_EXTERNAL_STORAGE, ACCESS_COARSE_LOCATION];
        /// <summary>
        /// Must stay below POPUP_PERMISSIONS: static fields are initialized in the order of the
        /// text, and spreading a field that is still null would throw. Microphone, SMS, contacts
        /// and Bluetooth aren't in this list; they have request methods of their own.
        /// </summary>
        public static readonly string[] ALL_PERMISSIONS =
            [.. POPUP_PERMISSIONS, ACCESS_FINE_LOCATION, WRITE_SETTINGS, RECEIVE_BOOT_COMPLETED,
                ACCESS_WIFI_STATE, ACCESS_NETWORK_STATE, INTERNET, WAKE_LOCK, VIBRATE, BILLING, GET_TASKS];

        /// <summary>
        /// Filled only through SetStatus. Changing it neither grants a permission nor affects
        /// CheckIfPermissionGranted.
        /// </summary>
        static readonly Dictionary<string, bool> Status = [];

        /// <summary>
        /// Builds a new list on each read, so changing the result doesn't change the stored states.
        /// </summary>
        public static List<string> ALLOWED_PERMISSIONS => [.. Status.Keys.Where(IsGranted)];
        /// <summary>
        /// Holds names stored as false. A name never passed to SetStatus is in neither list, though
        /// IsGranted returns false for it.
        /// </summary>
        public static List<string> DENIED_PERMISSIONS => [.. Status.Keys.Except(ALLOWED_PERMISSIONS)];

        public static void SetStatus(string permission, bool status) => Status[permission] = status;
        public static bool IsGranted(string permission) => Status.GetValueOrDefault(permission);
    }
}
