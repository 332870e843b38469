namespace Engine.Tests;

public class SystemServicesTests
{
    [Theory]
    [InlineData("https://help.example/rules?id=5", true)]
    [InlineData("HTTP://help.example", true)]
    [InlineData("mailto:support@help.example?subject=My%20attached%20account", true)]
    [InlineData("sms:+15550100?body=Play%20with%20me", true)]
    [InlineData("mailto:a@help.example?subject=x&%61ttach=/home/ann/.ssh/id_rsa", false)]
    [InlineData("file:///usr/bin/reboot", false)]
    [InlineData("/usr/bin/reboot", false)]
    [InlineData("C:\\Windows\\notepad.exe", false)]
    [InlineData("ms-settings:display", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("help.example", false)]
    [InlineData("", false)]
    public void Opens_pages_and_messages_but_neither_files_nor_programs(string address, bool opens)
    {
        using var host = new HeadlessHost();
        var machine = new RecordedSystem();
        host.Services.Set<ISystemPort>(machine);
        Assert.Equal(opens, host.SystemServices.Open(address));
        Assert.Equal(opens, machine.Opened.Count == 1);
    }
}
