/*
 * Lets the player rename a pet that they own. Show chooses the pet and must come before any
 * editing. When editing ends, OnNameEditEnded checks the name and the connection and then sends
 * the name through SetCustomPetInfo. After a refusal, a cancelled edit or a response,
 * ShowStoredName puts the name from the player's data back, so the field doesn't keep a name that
 * wasn't saved.
 */
using System.Globalization;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Input field for the name of a pet. Error messages slide out above it.</summary>
public sealed class PetNameField : Component
{
    static int maxPetLength => MatchRules.Of<AccountRules>().Names.Max;
    const float kSlideTime = 0.4f, kErrorTime = 1.5f, kOverlap = 10;

    [Field] InputField m_petNameField = null!;
    [Field] Button m_petNameFieldBtn = null!;

    /// <summary>The sign with the error message. It slides out from behind the field.</summary>
    [Field] Node mRefusal = null!;
    [Field] Label mErrorMessage = null!;

    PetData? petData;

    static IPetManager Pets => GameManager.GetInstance().PlayerPetManager!;

    protected override void OnCreated()
    {
        m_petNameField.Limit = PlayerUserNameField.kInputLimitFactor * maxPetLength; // Longer names can be typed, so that an error explains the limit.
        m_petNameField.Ended += OnNameEditEnded;
        m_petNameField.Cancelled += ShowStoredName;
        m_petNameFieldBtn.Tapped += m_petNameField.Focus;
        mRefusal.Active = false;
    }

    /// <summary>Shows the name of a pet. The player can change it if the pet is theirs.</summary>
    public void Show(PetData pet)
    {
        petData = pet;
        bool isOwned = Pets.IsPetOwned(pet.Id);
        m_petNameField.Interactable = isOwned;
        m_petNameFieldBtn.Node.Active = isOwned;
        ShowStoredName();
    }

    /// <summary>
    /// Reads petData without a check, so Show must have been called.
    /// </summary>
    void ShowStoredName() => m_petNameField.SetSilently(Pets.GetPlayerPetDetails(petData!.Id)?.data?.name ?? "");

    void OnNameEditEnded(string name)
    {
        // Without a pet, or with an unchanged name, there is nothing to send.
        if (petData is not { } pet || name == Pets.GetPlayerPetDetails(pet.Id)?.data?.name) return;
        if (PlayerUserNameField.Check(name, maxPetLength) is { } error)
        {
            ShowErrorMessage(error);
            ShowStoredName();
            return;
        }
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert())
        {
            ShowStoredName();
            return;
        }
        UIManager.Instance.PushLoadingScreen(isScene: false);
        Pets.SetCustomPetInfo(pet.Id, new(name), response =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (!response.IsSuccess) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            // The field may be gone by the time the response arrives. The loading screen and the
            // notice don't depend on it and are handled first.
            if (this.IsAlive()) ShowStoredName();
        });
    }

    void ShowErrorMessage(QZUserNameErrorType error)
    {
        mErrorMessage.Text = error switch
        {
            QZUserNameErrorType.eNameEmpty => USERNAME_EMPTY_ERROR,
            QZUserNameErrorType.eLengthExecced => string.Format(CultureInfo.InvariantCulture, MAX_CHARACTER_ERROR, maxPetLength),
            _ => INVALID_CHARACTER_ERROR,
        };
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickNegative);
        // An earlier message may still be sliding. It is stopped, and the sign starts again from
        // 0.
        Tween.StopAll(mRefusal);
        mRefusal.Active = true;
        var rect = mRefusal.Rect!;
        rect.Position = rect.Position with { Y = 0 };
        // A sign 60 high rises to 50, so that 10 stay behind the field. It slides for 0.4, waits
        // for 1.5 and returns in 0.4, and is hidden after 2.3 in all.
        Tween.Row(rect.SlideTo(x: null, y: rect.Size.Y - kOverlap, kSlideTime).With(Ease.Linear), Tween.Wait(kErrorTime),
            rect.SlideTo(x: null, y: 0, kSlideTime).With(Ease.Linear))
            .OnEnd(() => mRefusal.Active = false);
    }
}
