using Engine;

try
{
    using var host = new WindowHost("Rummy");
    host.Log.Written += line => Console.Error.WriteLine(line);
    host.Run();
    return 0;
}
catch (NoWindowException e)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
