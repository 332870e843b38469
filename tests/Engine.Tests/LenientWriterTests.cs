using System.Text;

namespace Engine.Tests;

public class LenientWriterTests
{
    [Fact]
    public void A_full_disk_behind_the_output_costs_only_the_lines_that_it_cant_take()
    {
        var disk = new Disk();
        var output = new LenientWriter(new StreamWriter(disk) { AutoFlush = true, NewLine = "\n" });
        disk.IsFull = true;
        output.WriteLine("lost");
        output.Write('!');
        output.WriteLine();
        disk.IsFull = false;
        output.WriteLine("kept");
        Assert.Equal("kept\n", Encoding.UTF8.GetString(disk.ToArray()));
    }

    private sealed class Disk : MemoryStream
    {
        public bool IsFull { get; set; }

        public override void Write(byte[] buffer, int offset, int count)
        {
            if (IsFull)
                throw new IOException("No space left on device");
            base.Write(buffer, offset, count);
        }
    }
}
