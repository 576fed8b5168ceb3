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
        foreach (string button in (string[])["ALLOW", "GO"])
        {
            // The permission is lost. If the player has agreed before, the game still knows that, and offers to go to the settings.
            Prefs.DeleteAll();
            MicrophonePrompt.CheckAndShowMicRequestPopup(answers.Add);
            TestGame.Until(() => UIManager.Instance.IsOpen(ScreenId.VoiceChatPermissionDialogId));
            Button allow = UIManager.Instance.GetScreen(ScreenId.VoiceChatPermissionDialogId)!.Node.Find("Positive")!.Get<Button>()!;
            Assert.Equal(button, allow.Text);
            allow.Tap();
            TestGame.Until(() => !UIManager.Instance.IsOpen(ScreenId.VoiceChatPermissionDialogId));
        }
        Assert.Equal([true, true], answers);
    }
}
