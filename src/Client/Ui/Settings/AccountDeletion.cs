using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Deletes the account, after the player has confirmed this with a checkbox and by typing a word.</summary>
static class AccountDeletion
{
    public static void Begin()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        var question = Question(ScreenId.DefaultAlertDialogWithCheckboxId,
            ScriptLocalization.Get("Deleted accounts cannot be recovered and will be cleared in 14 days."), AskForWord);
        question.title = ScriptLocalization.Get("Confirm Account Deletion?");
        question.subDescTxt = ScriptLocalization.Get("Confirm delete my account");
        question.canShowOutAnimation = false;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(question);
    }

    static void AskForWord()
    {
        string word = ScriptLocalization.Get("DELETE").ToUpperInvariant();
        var question = Question(ScreenId.AlertWithTextConfirmId,
            ScriptLocalization.Format("Type '{0}' to delete your account", word), () => GameManager.GetInstance().DeletePlayer());
        question.confirmTxt = word;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(question);
    }

    // The negative button confirms, since it is the one that these alerts keep disabled until the player has ticked the box or typed the word.
    static DefaultAlertInfo Question(PopUp.Id screen, string message, Action confirmed) => new()
    {
        screenId = screen,
        message = message,
        posBtnText = CANCEL,
        onClickOfPosBtn = DefaultAlertInfo.JustClose,
        negBtnText = CONFIRM,
        onClickOfNegBtn = confirmed,
    };
}
