namespace Vostrane.Game;

/// <summary>Opens the game's web pages, and messages to support that already contain helpful details.</summary>
public sealed class Support(UIManager ui)
{
    public void GoToWebsite() => Links.Open("Website");

    /// <summary>Opens the game's community page, and rewards the player with points the first time.</summary>
    public void GoToFacebookToLike()
    {
        Links.OpenAddress(Links.Of("Facebook"));
        Analytics.DesignEvent("InfoLinks:FacebookToLike");
        NativeManager.RewardForLike();
        Preferences.SetInt("likedFacebook", 1);
        Preferences.Save();
    }

    public void GoToPrivacyPolicy() => Links.Open("Privacy");

    public void RateAndReview() => Links.Open("Store");

    /// <summary>Tells the player what data the message to support will contain, and then opens it.</summary>
    public void ContactSupport() => ui.ShowSmallInfoModalWithGetText("supportInfo", ComposeSupport);

    void ComposeSupport() => Compose("");

    /// <summary>Opens a message to support that contains the log of purchases since the game started.</summary>
    public void ReportPurchase(IEnumerable<string> log) =>
        Compose($"\n{string.Join('\n', log)}\n{DateTime.Now} {TimeZoneInfo.Local.StandardName}");

    void Compose(string more)
    {
        string subject = MyEscapeURL(TextManager.GetText("supportRequestAndroid"));
        string body = MyEscapeURL(
            $"\n------\n{TextManager.GetText("supportRequestBodyAndroid")}{DeviceReport()}{more}"
        );
        Links.OpenAddress($"mailto:{Links.Of("Support")}?subject={subject}&body={body}%0D%0A");
        Analytics.DesignEvent("InfoLinks:ContactSupport");
        GameEventLogger.LogEvent(GameEventLogger.eventType.Data, "PressedContactSupport");
    }

    static string MyEscapeURL(string url) => Uri.EscapeDataString(url);

    static string DeviceReport()
    {
        (int width, int height) = Window.Size;
        ResolutionManager native = ResolutionManager.Instance!;
        MoneyManager wallet = MoneyManager.Instance!;
        return $"""

            {Device.Model} Sys {Device.System}
            Build: {BuildInfoSO.Current.version}
            GPU:{Window.GraphicsCard} VRAM:{Window.GraphicsMemory} Shaders:{Window.ShaderLevel}
            CPU:{Device.Processor} cores:{Environment.ProcessorCount} freq:{Device.Megahertz} SysMem:{Device.MemoryMegabytes}
            Screen: {width}x{height} NativeRes:{native.nativeWidth}x{native.nativeHeight}
            Hl: {BackendLogin.Instance.hello} nm:{MultiplayerManager.instance.Naming.myName} pt:{wallet.score} mt:{wallet.mult} v:{GarageManager.Instance.garageData.ownedVehicles?.Count} dri: {DailyEvent.Current.currentDailyRaceInfoIndex}
            Settings: {Device.Settings}
            """;
    }
}
