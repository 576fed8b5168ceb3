namespace Client;

/// <summary>Tells of a disk that fills up during play. After that, or when an answer was lost, it asks what became of the player's record.</summary>
public sealed class MishapWatch : Component
{
    const float kLookEvery = 3, kRemindAfter = 60;

    double mRemindAt;
    int mCalmLooks = int.MaxValue, mLosses;

    protected override void OnCreated()
    {
        Node.Lasts = true;
        Schedule(Look, kLookEvery);
    }

    void Look()
    {
        Schedule(Look, kLookEvery);
        if (VLSDKManager.CurrentPlayerGame is null) return;
        bool isFull = Files.IsFull;
        if (isFull && Clock.AppNow >= mRemindAt)
        {
            mRemindAt = Clock.AppNow + kRemindAfter;
            ToastMessageHandler.Instance?.ShowToastmessage(ErrorMessages.SPACE_FULL_ERROR_MESSAGE);
        }
        if (isFull || !ServerContact.IsThere || mLosses != ServerContact.Losses) mCalmLooks = 0;
        // Not at the first calm look: the server has yet to write what waited for room.
        else if (mCalmLooks < 2 && ++mCalmLooks == 2) CatchUp();
        mLosses = ServerContact.Losses;
    }

    static void CatchUp()
    {
        LocalStorage.Instance.SaveIfUnsaved();
        GameManager.GetInstance().TellCountryAgain();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => GameActionManager.HeroProgression.UpdatedHero?.Invoke());
    }
}
