namespace Client;

/// <summary>Warns the player while the disk is full. Saves and reloads the player's data once there is space again, or the connection is back.</summary>
public sealed class MishapWatch : Component
{
    const float kCheckInterval = 3, kReminderInterval = 60;

    /// <summary>Number of checks without trouble in a row after which the data is saved.</summary>
    const int kChecksBeforeSaving = 2;

    double mNextReminder;

    /// <summary>True from the first sign of trouble until the data is saved.</summary>
    bool mMustSave;
    int mChecksWithoutTrouble;

    /// <summary>Value of <see cref="ServerContact.Losses"/> at the last check.</summary>
    int mLosses;

    protected override void OnCreated()
    {
        Node.Lasts = true;
        Schedule(Check, kCheckInterval);
    }

    void Check()
    {
        Schedule(Check, kCheckInterval);
        if (VLSDKManager.CurrentPlayerGame is null) return;
        bool isFull = Files.IsFull;
        if (isFull && Clock.AppNow >= mNextReminder)
        {
            mNextReminder = Clock.AppNow + kReminderInterval;
            ToastMessageHandler.Instance?.ShowToastmessage(ErrorMessages.SPACE_FULL_ERROR_MESSAGE);
        }
        bool wasServerLost = !ServerContact.IsThere || mLosses != ServerContact.Losses;
        if (isFull || wasServerLost)
        {
            mMustSave = true;
            mChecksWithoutTrouble = 0;
        }
        else if (mMustSave)
        {
            mChecksWithoutTrouble++;
            if (mChecksWithoutTrouble == kChecksBeforeSaving)
            {
                mMustSave = false;
                SaveAndReload();
            }
        }
        mLosses = ServerContact.Losses;
    }

    static void SaveAndReload()
    {
        LocalStorage.Instance.SaveIfUnsaved();
        // The player may have chosen another country while offline.
        GameManager.GetInstance().TellCountryAgain();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => GameActionManager.HeroProgression.UpdatedHero?.Invoke());
    }
}
