using Client;

namespace VelMora.Utilities;

/// <summary>Messages to the player about problems with the server or the device.</summary>
public static class ErrorMessages
{
    const string kDiskFull = "Your device storage is full! Free up space to continue.";

    public static string TOKEN_INVALID => ScriptLocalization.Get("Invalid token.");
    public static string INVALID_PLAYER => ScriptLocalization.Get("This player could not be found in our database. Do you want to create a new account?");
    public static string SESSION_INVALID => GENERIC_ERROR_MESSAGE;
    public static string OTP_INVALID => ScriptLocalization.Get("You have entered an incorrect OTP.");
    public static string OTP_FETCH_FAIL => ScriptLocalization.Get("Failed to fetch OTP. Please try again Later");

    /// <summary>General error message, or a more specific one if the server can't be reached, or if a local server has no disk space left.</summary>
    public static string GENERIC_ERROR_MESSAGE =>
        Device.Network == Network.None ? NO_INTERNET : ScriptLocalization.Get(TermFor("Some problem has occurred. Please try again later."));

    /// <summary>Returns the term for a failure. If the server on this computer has no disk space left, returns the term that says so.</summary>
    public static string TermFor(string failure) => ServerAddress.Current.IsThisComputer && Files.IsFull ? kDiskFull : failure;

    public static string NO_INTERNET => ScriptLocalization.Get("Please check your internet connection and try again later.");
    public static string CONNECTING_MESSAGE => ScriptLocalization.Get("Connecting to the chat server.Please try again later.");
    public static string BANNED_DEVICE => ScriptLocalization.Get("ACCOUNT_BANNED");
    public static string BANNED_PLAYER => BANNED_DEVICE;
    public static string COOLDOWN_PLAYER => ScriptLocalization.Get("ACCOUNT_COOLDOWN");
    public static string CANNOT_RESTORE_PROFILE => ScriptLocalization.Get("Some problem has occurred in restoring your account.\nPlease contact support.");
    public static string FAILED_TO_REGISTER => ScriptLocalization.Get("Some problem has occurred.Please contact support");
    public static string PLAYER_NOT_REGISTERED => ScriptLocalization.Get("Player is not registered.Please try again later");
    public static string SESSION_EXPIRED => ScriptLocalization.Get("Your game session has expired. Login again to start playing.");
    public static string SESSION_CONFLICT => ScriptLocalization.Get("ACCOUNT_MISMATCH");
    public static string PHONE_NUMBER_INVALID_LENGTH => ScriptLocalization.Get("Please enter a 10-digit phone number");
    public static string PHONE_NUMBER_INVALID_CHARACTERS => ScriptLocalization.Get("Your phone number can contain only numbers");
    public static string GUEST_PLAYER_ADD_FRND => ScriptLocalization.Get("You are signed in as Guest.\nPlease complete registration to add a friend");
    public static string GUEST_PLAYER_SEND_FRND_REQ =>
        ScriptLocalization.Get("You are signed in as Guest.\nPlease complete registration to send a friend request");
    public static string GUEST_PLAYER_CHAT => ScriptLocalization.Get("You are signed in as Guest.\nPlease complete registration to start a chatting");
    public static string PLAYER_SEARCH_RESULT => ScriptLocalization.Get("Connect to internet for more results");

    /// <summary>Tells how soon an account will be deleted. {0} stands for the time until then, {1} for the address of the support.</summary>
    public static string DELETE_REGISTERED =>
        ScriptLocalization.Get("Your account will be deleted in {0}(all your currencies and purchased items will be lost).\n\n"
            + "Deleting your account is irreversible. If you are having problems, please contact {1} for help.");

    /// <summary>{0} is the support address.</summary>
    public static string DELETE_DONE => ScriptLocalization.Get("Your account has been deleted permanently.For further details,please contact {0}");
    public static string SPACE_FULL_ERROR_MESSAGE => ScriptLocalization.Get(kDiskFull);
    public static string LOW_SPEED_ERROR_MESSAGE => ScriptLocalization.Get("Your internet speed is slow.\nGame may not function as intended on low network.");
}
