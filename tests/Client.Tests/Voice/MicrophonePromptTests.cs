using Engine;
using QZ.VoiceChat;
using VelMora.Utilities;

namespace Client.Tests;

public sealed class MicrophonePromptTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose()
    {
        VLPermissionUtility.Keeper = null;
        mGame.Dispose();
    }

    [Fact]
    public void Every_prompt_that_allows_the_microphone_reports_it_even_if_the_permission_was_lost_before()
    {
        TestGame.Boot();
        VLPermissionUtility.Keeper = new MicrophonePermission();
        List<bool> answers = [];
        // The player has never agreed, so the prompt asks for the permission itself.
        AllowWithoutPermission(expectedButton: "ALLOW");
        // Now the game knows that the player has agreed before, so the prompt offers to go to the settings.
        AllowWithoutPermission(expectedButton: "GO");
        Assert.Equal([true, true], answers);

        void AllowWithoutPermission(string expectedButton)
        {
            // Deletes the permission, but not the player's consent, which is in the LocalStorage.
            Prefs.DeleteAll();
            MicrophonePrompt.CheckAndShowMicRequestPopup(answers.Add);
            TestGame.Until(() => UIManager.Instance.IsOpen(ScreenId.VoiceChatPermissionDialogId));
            Button allow = UIManager.Instance.GetScreen(ScreenId.VoiceChatPermissionDialogId)!.Node.Find("Positive")!.Get<Button>()!;
            Assert.Equal(expectedButton, allow.Text);
            allow.Tap();
            TestGame.Until(() => !UIManager.Instance.IsOpen(ScreenId.VoiceChatPermissionDialogId));
        }
    }
}
